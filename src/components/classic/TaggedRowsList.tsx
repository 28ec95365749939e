/*
 * Draws rows as full-width buttons with a main text, an optional second line and an optional tag
 * at the right. While loading, the skeleton stands in for the whole list, whatever the rows hold;
 * an empty list gives an empty container and no message. Keys must differ within the list, since
 * React tells the rows apart by them.
 */
import { tss } from '#/foundation/theme'
import { SkeletonLines } from './SkeletonLines'
import { Typography } from './Typography'

interface TaggedRow {
  key: string | number
  text: string
  secondary?: string
  /** Beside the text. */
  tag?: string
  /**
   * Without it the row's button is disabled, so it can't be focused and shows the default cursor.
   */
  onClick?: () => void
}

export interface TaggedRowsListProps {
  rows: readonly TaggedRow[]
  isLoading?: boolean
}

/** Plain rows to read or to tap. */
export function TaggedRowsList({ rows, isLoading = false }: TaggedRowsListProps) {
  const { classes } = useStyles()
  if (isLoading) return <SkeletonLines />
  return (
    <div>
      {rows.map(({ key, text, secondary, tag, onClick }) => (
        <button key={key} type="button" className={classes.row} disabled={!onClick} onClick={onClick}>
          <span className={classes.texts}>
            <Typography noPadding>{text}</Typography>
            {secondary && (
              <Typography size="medium" color="hint" noPadding>
                {secondary}
              </Typography>
            )}
          </span>
          {tag && (
            <Typography size="small" className={classes.tag}>
              {tag}
            </Typography>
          )}
        </button>
      ))}
    </div>
  )
}

/**
 * The texts take the spare width, which keeps the tag at the edge; minWidth 0 and overflowWrap let
 * a long unbroken word wrap instead of pushing the tag out.
 */
const useStyles = tss.withName('TaggedRowsList').create(({ theme }) => {
  const { brand } = theme.palette
  return {
    row: {
      display: 'flex',
      alignItems: 'center',
      gap: '1rem',
      width: '100%',
      minHeight: '7rem',
      padding: '1rem 2rem',
      font: 'inherit',
      color: brand.mineShaft,
      textAlign: 'left',
      background: brand.white,
      border: 0,
      borderBottom: `1px solid ${brand.gallery}`,
      cursor: 'pointer',
      '&:disabled': { cursor: 'default' },
    },
    texts: { flex: 1, minWidth: 0, overflowWrap: 'anywhere' },
    tag: { padding: '0.5rem 1.5rem', background: brand.lightningYellow.smidgen, borderRadius: '2rem' },
  }
})
