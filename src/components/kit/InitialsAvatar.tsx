/*
 * Shows initials and puts a picture in their place once the browser reports it as loaded. A
 * picture that fails to load never gets that far, so the initials stay.
 */
import { IonAvatar, IonText } from '@ionic/react'
import { useState } from 'react'
import { initials } from '../initials'
import './InitialsAvatar.css'

export interface InitialsAvatarProps {
  src?: string | null
  /** The person's name. */
  alt: string
  className?: string
}

/** A person's picture, over the initials that show until it has loaded. */
export function InitialsAvatar({ src, alt, className }: InitialsAvatarProps) {
  // The address that has loaded, not a flag: when `src` changes, the two differ at once and the
  // initials return without a reset.
  const [loaded, setLoaded] = useState<string | null>(null)
  // Without the first check, a null `src` would equal the initial null and count as loaded.
  const isLoaded = Boolean(src) && loaded === src
  return (
    <IonAvatar className={className}>
      {!isLoaded && <IonText className="body-3 white">{initials(alt)}</IonText>}
      {src && (
        <img
          key={src}
          src={src}
          alt={isLoaded ? alt : ''}
          className={isLoaded ? undefined : 'initials-avatar-loading'}
          onLoad={() => setLoaded(src)}
        />
      )}
    </IonAvatar>
  )
}
