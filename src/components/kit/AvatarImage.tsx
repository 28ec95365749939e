import { IonAvatar, IonIcon } from '@ionic/react'
import { person } from 'ionicons/icons'
import { useState } from 'react'

export interface AvatarImageProps {
  src?: string | null
  alt?: string
  className?: string
  /** Where there is no picture. */
  icon?: string
}

export function AvatarImage({ src, alt, className, icon = person }: AvatarImageProps) {
  // Without a connection pictures can't be had.
  const [missing, setMissing] = useState<string | null>(null)
  return (
    <IonAvatar className={className}>
      {src && src !== missing ? (
        <img src={src} alt={alt} onError={() => setMissing(src)} />
      ) : (
        <IonIcon icon={icon} className="icon-color-white" />
      )}
    </IonAvatar>
  )
}
