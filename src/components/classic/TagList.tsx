/*
 * Draws tags as rounded chips that wrap onto further lines. A tag whose colour is missing or empty
 * takes the palette's gallery colour, and readableOn turns the colour into the chip's inline
 * style. Ids must differ within one list, as they are the React keys.
 */
import { tss } from '#/foundation/theme'
import { readableOn } from '#/util/readableOn'

export interface Tag {
  id: string | number
  name: string
  /** The background; the text takes what can be read on it. */
  color?: string | null
}

export function TagList({ tags }: { tags: readonly Tag[] }) {
  const { classes, theme } = useStyles()
  return (
    <div className={classes.list}>
      {tags.map(({ id, name, color }) => (
        <span key={id} className={classes.tag} style={readableOn(color || theme.palette.brand.gallery)}>
          {name}
        </span>
      ))}
    </div>
  )
}

const useStyles = tss.withName('TagList').create(() => ({
  list: { display: 'flex', flexWrap: 'wrap', gap: '0.5rem', padding: '0.5rem 0' },
  tag: { padding: '0.5rem 1rem', fontSize: '1.5rem', lineHeight: '2rem', borderRadius: '2rem' },
}))
