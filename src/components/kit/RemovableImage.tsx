import { IonIcon } from '@ionic/react'
import { trashOutline } from 'ionicons/icons'
import { classNames } from './classNames'
import './RemovableImage.css'

export interface RemovableImageProps {
  src: string
  alt?: string
  onDelete: () => void
  classNameImageContainer?: string
}

export function RemovableImage({ src, alt = '', onDelete, classNameImageContainer }: RemovableImageProps) {
  return (
    <div className={classNames('removable-image', classNameImageContainer)}>
      <img src={src} alt={alt} />
      <button type="button" aria-label="delete" onClick={onDelete}>
        <IonIcon icon={trashOutline} />
      </button>
    </div>
  )
}
