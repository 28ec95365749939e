import { tss } from '#/foundation/theme'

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
      {tags.map(({ id, name, color }) => {
        const background = color || theme.palette.brand.gallery
        return (
          <span
            key={id}
            className={classes.tag}
            style={{ background, color: isDark(background) ? '#fff' : '#212121' }}
          >
            {name}
          </span>
        )
      })}
    </div>
  )
}

/** Tenants choose any colour for their tags. */
function isDark(color: string): boolean {
  const hex = /^#([0-9a-f]{6})$/i.exec(color)?.[1]
  if (!hex) return false
  const [red, green, blue] = [0, 2, 4].map((at) => parseInt(hex.slice(at, at + 2), 16))
  return red * 0.299 + green * 0.587 + blue * 0.114 < 150
}

const useStyles = tss.withName('TagList').create(() => ({
  list: { display: 'flex', flexWrap: 'wrap', gap: '0.5rem', padding: '0.5rem 0' },
  tag: { padding: '0.5rem 1rem', fontSize: '1.5rem', lineHeight: '2rem', borderRadius: '2rem' },
}))
