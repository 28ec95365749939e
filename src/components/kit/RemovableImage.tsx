import { IonIcon } from '@ionic/react'
import { trashOutline } from 'ionicons/icons'
import './RemovableImage.css'

export interface RemovableImageProps {
  src: string
  alt?: string
  onDelete: () => void
}

export function RemovableImage({ src, alt = '', onDelete }: RemovableImageProps) {
  return (
    <div className="removable-image">
      <img src={src} alt={alt} />
      <button type="button" aria-label="delete" onClick={onDelete}>
        <IonIcon icon={trashOutline} />
      </button>
    </div>
  )
}
