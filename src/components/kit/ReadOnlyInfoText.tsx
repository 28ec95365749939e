import { IonIcon } from '@ionic/react'
import { lockClosed } from 'ionicons/icons'
import { classNames } from './classNames'
import './ReadOnlyInfoText.css'

export interface ReadOnlyInfoTextProps {
  infoText: string
  isLockIcon?: boolean
  /** "left" tucks the text under what stands before it. */
  align?: 'left' | 'center'
}

/** Says why something can't be changed. */
export function ReadOnlyInfoText({ infoText, isLockIcon = false, align = 'left' }: ReadOnlyInfoTextProps) {
  return (
    <div className={classNames('caption read-only-info', align)}>
      {isLockIcon && <IonIcon icon={lockClosed} color="secondary" />}
      {infoText}
    </div>
  )
}
