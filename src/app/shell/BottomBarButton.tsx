/*
 * Draws one icon button of the bottom bar, with its label given to screen readers instead of
 * shown.
 */
import { IonButton, IonIcon } from '@ionic/react'

interface BottomBarButtonProps {
  icon: string
  /** For those who hear the screen. */
  label: string
  /**
   * Marks the current page by colour and by aria-current; when false, the attribute is left out
   * altogether.
   */
  isActive?: boolean
  onClick: () => void
  'data-testid'?: string
}

export function BottomBarButton({ icon, label, isActive = false, onClick, ...test }: BottomBarButtonProps) {
  return (
    <div className="bottom-bar-button">
      <IonButton
        {...test}
        fill="clear"
        color={isActive ? 'primary' : 'secondary'}
        aria-label={label}
        aria-current={isActive ? 'page' : undefined}
        onClick={onClick}
      >
        <IonIcon slot="icon-only" icon={icon} data-testid="icon" />
      </IonButton>
    </div>
  )
}
