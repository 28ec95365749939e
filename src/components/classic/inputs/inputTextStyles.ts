import { textColors, tss } from '#/foundation/theme'

/** The look of the native text fields inside an `InputFrame`. */
export const inputTextStyles = tss.withName('inputText').create(({ theme }) => {
  const { brand } = theme.palette
  const { fontSize, lineHeight } = theme.typography.large
  const text = {
    boxSizing: 'border-box',
    display: 'block',
    width: '100%',
    margin: 0,
    fontFamily: 'inherit',
    fontSize: `${fontSize}rem`,
    lineHeight: `${lineHeight}rem`,
    color: brand.mineShaft,
    background: 'none',
    border: 0,
    borderRadius: 0,
    outline: 'none',
    resize: 'none',
    appearance: 'textfield',
    // The label and the error line come along when the keyboard makes the page scroll.
    scrollMargin: '5rem',
    '&::placeholder': { color: textColors.hint, opacity: 1 },
    // Safari pales a disabled text by itself.
    '&:disabled': { color: textColors.hint, WebkitTextFillColor: 'currentcolor', opacity: 1 },
    '&::-webkit-inner-spin-button, &::-webkit-outer-spin-button': { appearance: 'none', margin: 0 },
  } as const
  const multiLine = { ...text, padding: '1.25rem 0' }
  return {
    oneLine: { ...text, minHeight: '5.5rem', padding: '1.25rem 0 1rem' },
    multiLine,
    /** As high as its `data-text`: measuring the field itself would make the page jump while the user types. */
    lines: {
      display: 'grid',
      '& > *, &::after': { gridArea: '1 / 1' },
      '&::after': {
        ...multiLine,
        content: 'attr(data-text)',
        visibility: 'hidden',
        whiteSpace: 'pre-wrap',
        overflowWrap: 'anywhere',
      },
    },
    readOnly: { '&:disabled': { color: brand.mineShaft } },
  }
})
