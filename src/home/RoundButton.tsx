import { IonButton, IonIcon } from '@ionic/react'
import { useRef } from 'react'
import { DOUBLE_TAP_MS, tappedAt } from '#/util/doubleTap'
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

/**
 * Big enough for a glove; its caption belongs to what can be tapped. A break that starts leaves the button that ends it
 * under the finger, so the second half of a double tap does nothing.
 */
export function RoundButton({
  icon,
  caption,
  color = 'primary',
  disabled,
  onClick,
  ...test
}: RoundButtonProps) {
  const lastTap = useRef(-Infinity)
  const tap = () => {
    const now = tappedAt()
    if (now - lastTap.current > DOUBLE_TAP_MS) onClick()
    lastTap.current = now
  }
  return (
    <IonButton {...test} fill="clear" className="round-button" disabled={disabled} onClick={tap}>
      <div className="round-button-inside">
        <span className={`round-button-circle ${color}`}>
          <IonIcon icon={icon} aria-hidden="true" />
        </span>
        <span className="body-3">{caption}</span>
      </div>
    </IonButton>
  )
}
