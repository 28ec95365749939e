import { IonButton, IonIcon } from '@ionic/react'
import './RoundButton.css'

interface RoundButtonProps {
  icon: string
  caption: string
  /** A colour name of the kit. */
  color?: string
  disabled?: boolean
  onClick: () => void
  'data-testid'?: string
}

/** Big enough for a glove; its caption belongs to what can be tapped. */
export function RoundButton({
  icon,
  caption,
  color = 'primary',
  disabled,
  onClick,
  ...test
}: RoundButtonProps) {
  return (
    <IonButton {...test} fill="clear" className="round-button" disabled={disabled} onClick={onClick}>
      <div className="round-button-inside">
        <span className={`round-button-circle ${color}`}>
          <IonIcon icon={icon} aria-hidden="true" />
        </span>
        <span className="body-3">{caption}</span>
      </div>
    </IonButton>
  )
}
