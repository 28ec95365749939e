import type { ReactNode } from 'react'
import { t } from '#/foundation/texts/translator'
import { tss } from '#/foundation/theme'
import { GlobalButton } from './GlobalButton'
import { SkeletonText } from './SkeletonText'
import { Typography } from './Typography'

export interface DetailRow {
  /** A translation key. */
  label: string
  text?: ReactNode
  secondary?: ReactNode
  /** Stands in for a missing text; a row with neither is left out. */
  emptyText?: string
  /** `label` is a translation key. */
  button?: { label: string; action: () => void }
}

export interface DetailRowListProps {
  rows: readonly DetailRow[]
  isLoading?: boolean
}

/** The labelled details of a record. */
export function DetailRowList({ rows, isLoading = false }: DetailRowListProps) {
  const { classes } = useStyles()
  const shown = isLoading ? rows : rows.filter(({ text, emptyText }) => text || emptyText)
  return (
    <div aria-busy={isLoading}>
      {shown.map(({ label, text, secondary, emptyText, button }) => (
        <div key={label} className={classes.row}>
          <div className={classes.texts}>
            <Typography size="small" color="hint" noPadding>
              {t(label)}
            </Typography>
            {isLoading ? (
              <SkeletonText width="short" />
            ) : (
              <Typography color={text ? 'primary' : 'hint'}>{text || t(emptyText!)}</Typography>
            )}
            {!isLoading && secondary && (
              <Typography size="medium" color="hint" noPadding>
                {secondary}
              </Typography>
            )}
          </div>
          {button && !isLoading && (
            <GlobalButton buttonText={t(button.label)} variant="ghost" onClick={button.action} />
          )}
        </div>
      ))}
    </div>
  )
}

const useStyles = tss.withName('DetailRowList').create(({ theme }) => ({
  row: {
    display: 'flex',
    alignItems: 'center',
    gap: '1rem',
    minHeight: '7rem',
    padding: '1rem 2rem',
    background: theme.palette.brand.white,
    borderBottom: `1px solid ${theme.palette.brand.gallery}`,
  },
  texts: { flex: 1, minWidth: 0, overflowWrap: 'anywhere' },
}))
