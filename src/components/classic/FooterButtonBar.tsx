import { tss } from '#/foundation/theme'
import { GlobalButton, type GlobalButtonProps } from './GlobalButton'

export type FooterButton = Pick<
  GlobalButtonProps,
  'buttonText' | 'variant' | 'color' | 'onClick' | 'isDisabled' | 'dataTestId'
>

export interface FooterButtonBarProps {
  buttons: readonly FooterButton[]
  /** Over the page's foot, whatever its length. */
  stickToBottom?: boolean
}

/** Buttons side by side at the foot of a page or form. */
export function FooterButtonBar({ buttons, stickToBottom = false }: FooterButtonBarProps) {
  const { classes, cx } = useStyles()
  return (
    <div className={cx(classes.bar, stickToBottom && classes.stuck)}>
      {buttons.map((button) => (
        <div key={button.buttonText} className={classes.button}>
          <GlobalButton {...button} fullWidth />
        </div>
      ))}
    </div>
  )
}

const useStyles = tss.withName('FooterButtonBar').create(({ theme }) => ({
  bar: {
    display: 'flex',
    flexShrink: 0,
    gap: theme.spacing.small,
    boxSizing: 'border-box',
    minHeight: '8rem',
    padding: '1rem 2rem calc(1rem + var(--ion-safe-area-bottom, 0px))',
    background: theme.palette.brand.white,
    borderTop: `1px solid ${theme.palette.brand.gallery}`,
  },
  stuck: { position: 'absolute', right: 0, bottom: 0, left: 0, zIndex: 9 },
  button: { flex: 1, minWidth: 0 },
}))
