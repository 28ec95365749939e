import { IonButton, IonIcon } from '@ionic/react'
import { cloudOfflineOutline, planetOutline, sparklesOutline } from 'ionicons/icons'
import { type ReactNode, useState } from 'react'
import { t } from '#/foundation/texts/translator'
import './DayNotice.css'

/** Stands in the place of the cards. */
function DayNotice({ icon, texts, children }: { icon: string; texts: string[]; children?: ReactNode }) {
  return (
    <div className="day-notice">
      <div className="day-notice-icon">
        <IonIcon icon={icon} color="secondary" aria-hidden="true" />
      </div>
      {texts.map((text) => (
        <p key={text}>{text}</p>
      ))}
      {children}
    </div>
  )
}

/** The device knows nothing of this day. */
export const OfflineDayState = () => (
  <DayNotice icon={planetOutline} texts={[t('shifts.youreOffline'), t('shifts.youreOffline.addTime')]} />
)

export const NoShiftsState = () => <DayNotice icon={sparklesOutline} texts={[t('shifts.none')]} />

/** There is a connection, but no answer. */
export function FailedDayState({ onRetry }: { onRetry: () => Promise<unknown> }) {
  const [isAsking, setAsking] = useState(false)
  const retry = () => {
    setAsking(true)
    void onRetry().finally(() => setAsking(false))
  }
  return (
    <DayNotice icon={cloudOfflineOutline} texts={[t('siteDiary.timesheetList.errorTimesheet.primaryText')]}>
      <IonButton disabled={isAsking} onClick={retry}>
        {t('Retry')}
      </IonButton>
    </DayNotice>
  )
}
