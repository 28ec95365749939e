/*
 * Shows a centred message in a Dialog: icon, title and text, each only where given, and under them
 * a row of buttons. No state is kept here: the owner decides through isOpen whether the dialog
 * shows, and onClose is handed to Dialog as its dismiss handler.
 */
import { tss } from '#/foundation/theme'
import { Dialog } from '../kit/Dialog'
import type { FooterButton } from './FooterButtonBar'
import { GlobalButton } from './GlobalButton'
import { Icon, type IconProps } from './Icon'
import { Typography } from './Typography'

export interface WarningDialogProps {
  isOpen: boolean
  onClose: () => void
  icon?: Pick<IconProps, 'name' | 'color'>
  /**
   * The button text is also the React key, so two buttons of one dialog must not share it. onClose
   * is not passed to them: closing on a tap is up to what each button brings along.
   */
  buttons: readonly FooterButton[]
  /** Already translated. */
  dialogMessage: { title?: string; text?: string }
}

/** A question or a warning of the older screens. */
export function WarningDialog({ isOpen, onClose, icon, buttons, dialogMessage }: WarningDialogProps) {
  const { classes } = useStyles()
  return (
    <Dialog isOpen={isOpen} onDidDismiss={onClose}>
      <div className={classes.body}>
        {icon && <Icon {...icon} size="xxlarge" />}
        {dialogMessage.title && (
          <Typography size="xlarge" weight="bold">
            {dialogMessage.title}
          </Typography>
        )}
        {dialogMessage.text && <Typography>{dialogMessage.text}</Typography>}
        <div className={classes.buttons}>
          {buttons.map((button) => (
            <div key={button.buttonText} className={classes.button}>
              <GlobalButton {...button} fullWidth />
            </div>
          ))}
        </div>
      </div>
    </Dialog>
  )
}

/**
 * flex 1 with minWidth 0 gives the buttons equal widths, even when one text is longer than the
 * others.
 */
const useStyles = tss.withName('WarningDialog').create(() => ({
  body: {
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    gap: '1rem',
    padding: '3rem 2rem 2rem',
    textAlign: 'center',
  },
  buttons: { display: 'flex', gap: '1rem', width: '100%', marginTop: '1rem' },
  button: { flex: 1, minWidth: 0 },
}))
