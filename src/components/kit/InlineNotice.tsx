import { IonIcon, IonItem, IonText } from '@ionic/react'
import { alertCircle, informationCircle } from 'ionicons/icons'
import './InlineNotice.css'

export interface InlineNoticeProps {
  severity: 'info' | 'alert'
  message?: string | null
}

export function InlineNotice({ severity, message }: InlineNoticeProps) {
  if (!message) return null
  const isAlert = severity === 'alert'
  return (
    <IonItem lines="none" className="inline-notice" role={isAlert ? 'alert' : 'status'}>
      <IonIcon
        size="small"
        icon={isAlert ? alertCircle : informationCircle}
        className={isAlert ? 'icon-color-danger' : 'icon-color-primary'}
      />
      <IonText className="subtitle-4" color={isAlert ? 'danger' : 'primary'}>
        {message}
      </IonText>
    </IonItem>
  )
}
