import { IonFab, IonFabButton, IonIcon } from '@ionic/react'
import { add } from 'ionicons/icons'

interface AddFabProps {
  /** What it adds, for those who don't see it. */
  label: string
  disabled?: boolean
  onClick: () => void
}

/** The round button over the content of a page. */
export const AddFab = ({ label, disabled, onClick }: AddFabProps) => (
  <IonFab slot="fixed" vertical="bottom" horizontal="end" data-testid="shiftsFab">
    <IonFabButton data-testid="shiftsFabButton" aria-label={label} disabled={disabled} onClick={onClick}>
      <IonIcon icon={add} />
    </IonFabButton>
  </IonFab>
)
