import { IonAvatar, IonIcon } from '@ionic/react'
import { person } from 'ionicons/icons'

export interface AvatarImageProps {
  src?: string | null
  alt?: string
  className?: string
}

export function AvatarImage({ src, alt, className }: AvatarImageProps) {
  return (
    <IonAvatar className={className}>
      {src ? <img src={src} alt={alt} /> : <IonIcon icon={person} className="icon-color-white" />}
    </IonAvatar>
  )
}
