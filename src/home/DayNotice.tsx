import { IonIcon } from '@ionic/react'
import { planetOutline, sparklesOutline } from 'ionicons/icons'
import { t } from '#/foundation/texts/translator'
import './DayNotice.css'

/** Stands in the place of the cards. */
function DayNotice({ icon, texts }: { icon: string; texts: string[] }) {
  return (
    <div className="day-notice">
      <div className="day-notice-icon">
        <IonIcon icon={icon} color="secondary" aria-hidden="true" />
      </div>
      {texts.map((text) => (
        <p key={text}>{text}</p>
      ))}
    </div>
  )
}

/** The device knows nothing of this day. */
export const OfflineDayState = () => (
  <DayNotice icon={planetOutline} texts={[t('shifts.youreOffline'), t('shifts.youreOffline.addTime')]} />
)

export const NoShiftsState = () => <DayNotice icon={sparklesOutline} texts={[t('shifts.none')]} />
