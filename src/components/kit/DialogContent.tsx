/*
 * Lays out the body of a dialog from top to bottom: header, icon, illustration, two messages and
 * the buttons. It keeps no state and does not close anything: a button calls just the `onClick` it
 * was given, and closing is up to the host, as `GlobalDialog` does by wrapping its buttons. What
 * has to keep its room is hidden with `visibility` instead of being left out.
 */
import { IonButton, IonIcon } from '@ionic/react'
import { isValidElement, type ComponentProps, type ReactElement, type ReactNode } from 'react'
import { classNames } from './classNames'
import './DialogContent.css'

export interface DialogButton {
  text: string
  /** Without it the button only closes the app-wide dialog. */
  onClick?: () => void
  dataTestId?: string
}

/**
 * Plain props for an `IonIcon`, not an element. `isValidElement` tells the two kinds of `icon`
 * apart, and only this one is spread on an `IonIcon`.
 */
type DialogIcon = Pick<ComponentProps<typeof IonIcon>, 'icon' | 'src' | 'color' | 'className'>

export interface DialogContentProps {
  header?: string
  /** A named icon, or a picture of our own. */
  icon?: DialogIcon | ReactElement
  illustration?: ReactNode
  message?: string
  secondaryMessage?: string
  /**
   * Affects the second message only.
   */
  strongSecondaryMessage?: boolean
  primaryButton?: DialogButton
  secondaryButton?: DialogButton
  /** Off: the body keeps its size, unseen, so that several bodies can share one dialog. */
  visible?: boolean
  /**
   * Added to the kit's own classes, not put in their place; `message` goes on both messages.
   */
  classes?: { root?: string; header?: string; message?: string; buttons?: string }
}

/**
 * A body that is not `visible` stays in the layout, but can be neither tapped nor focused.
 */
export function DialogContent({
  header,
  icon,
  illustration,
  message,
  secondaryMessage,
  strongSecondaryMessage = false,
  primaryButton,
  secondaryButton,
  visible = true,
  classes = {},
}: DialogContentProps) {
  // Decides whether the row is seen, not whether it is rendered. With a secondary button alone the
  // row is seen and the main button is left out; with neither, the row still takes its height.
  const hasButtons = Boolean(primaryButton || secondaryButton)
  return (
    <div
      className={classNames('dialog-content', classes.root)}
      style={visible ? undefined : { visibility: 'hidden' }}
    >
      {header && <h2 className={classNames('dialog-content-header', classes.header)}>{header}</h2>}
      {icon && (
        <div className="dialog-content-icon">{isValidElement(icon) ? icon : <IonIcon {...icon} />}</div>
      )}
      {illustration}
      {message && <p className={classNames('dialog-content-message', classes.message)}>{message}</p>}
      {secondaryMessage && (
        <p
          className={classNames(
            'dialog-content-message',
            strongSecondaryMessage && 'strong',
            classes.message,
          )}
        >
          {secondaryMessage}
        </p>
      )}
      <div
        className={classNames('dialog-content-buttons', classes.buttons)}
        style={hasButtons ? undefined : { visibility: 'hidden' }}
      >
        {secondaryButton && (
          <IonButton
            fill="clear"
            color="primary"
            data-testid={secondaryButton.dataTestId}
            onClick={secondaryButton.onClick}
          >
            {secondaryButton.text}
          </IonButton>
        )}
        {/* Without any button an unseen one keeps the room. */}
        {(primaryButton || !secondaryButton) && (
          <IonButton data-testid={primaryButton?.dataTestId} onClick={primaryButton?.onClick}>
            {primaryButton?.text}
          </IonButton>
        )}
      </div>
    </div>
  )
}
