/*
 * A row with an icon and a message. `severity` sets icon, colour and ARIA role together: screen
 * readers read an `alert` out at once, while a `status` waits for a pause.
 */
import { IonIcon, IonItem, IonText } from '@ionic/react'
import { alertCircle, informationCircle } from 'ionicons/icons'
import { classNames } from './classNames'
import './InlineNotice.css'

export interface InlineNoticeProps {
  severity: 'info' | 'alert'
  message?: string | null
}

export function InlineNotice({ severity, message }: InlineNoticeProps) {
  // Null, undefined and an empty text all leave out the whole row, so callers can pass a message
  // that may be missing.
  if (!message) return null
  const isAlert = severity === 'alert'
  return (
    <IonItem lines="none" className="inline-notice">
      <IonIcon
        size="small"
        icon={isAlert ? alertCircle : informationCircle}
        className={isAlert ? 'icon-color-danger' : 'icon-color-primary'}
      />
      {/* The kit's item takes a role of its own. */}
      <IonText
        role={isAlert ? 'alert' : 'status'}
        className={classNames('subtitle-3', isAlert && 'danger-shade')}
        color={isAlert ? undefined : 'primary'}
      >
        {message}
      </IonText>
    </IonItem>
  )
}
