import type { ReactNode } from 'react'
import { textColors, tss, type TextColor, type TextSizeName } from '#/foundation/theme'

export interface TypographyProps {
  size?: TextSizeName
  color?: TextColor
  weight?: 'normal' | 'bold'
  /** One line; what does not fit ends in an ellipsis. */
  noWrap?: boolean
  noPadding?: boolean
  /** Moves the text up by so many spacing units. */
  bump?: boolean | number
  inline?: boolean
  /** The name of the page, which those who hear it look for first: up to two lines. */
  isTitle?: boolean
  className?: string
  dataTestId?: string
  children?: ReactNode
}

/** The text element of the first generation: one size scale and one set of colour names. */
export function Typography({
  size = 'large',
  color,
  weight = 'normal',
  noWrap = false,
  noPadding = false,
  bump = false,
  inline = false,
  isTitle = false,
  className,
  dataTestId = 'global-text-component',
  children,
}: TypographyProps) {
  const { classes, cx } = useStyles({ size })
  const style = {
    ...(color && { color: textColors[color] }),
    ...(bump && { marginTop: `${-Number(bump)}rem` }),
  }
  return (
    <div
      className={cx(
        classes.text,
        weight === 'bold' && classes.bold,
        noWrap && classes.noWrap,
        isTitle && classes.title,
        noPadding && classes.noPadding,
        inline && classes.inline,
        className,
      )}
      style={style}
      {...(isTitle && { role: 'heading', 'aria-level': 1 })}
    >
      <span
        data-testid={dataTestId}
        className={noWrap ? classes.ellipsis : isTitle ? 'two-row-word-wrap' : undefined}
      >
        {children}
      </span>
    </div>
  )
}

const useStyles = tss
  .withName('Typography')
  .withParams<{ size: TextSizeName }>()
  .create(({ theme, size }) => {
    const { fontSize, lineHeight, paddingTop = 0, paddingBottom = 0 } = theme.typography[size]
    const { unitToRem } = theme.spacing
    return {
      text: {
        fontSize: unitToRem(fontSize),
        fontWeight: 400,
        lineHeight: unitToRem(lineHeight),
        paddingTop: unitToRem(paddingTop),
        paddingBottom: unitToRem(paddingBottom),
      },
      bold: { fontWeight: 500 },
      noWrap: { minWidth: 0, maxWidth: '100%', whiteSpace: 'nowrap' },
      title: { minWidth: 0, lineHeight: 1.1, '@media (max-width: 360px)': { fontSize: unitToRem(2) } },
      noPadding: { paddingTop: 0, paddingBottom: 0 },
      inline: { display: 'inline' },
      ellipsis: { display: 'block', overflow: 'hidden', textOverflow: 'ellipsis', whiteSpace: 'nowrap' },
    }
  })

export default Typography
