/*
 * Draws a row of five days that illustrates the push. It has no state or timers: any movement is
 * up to the stylesheet, by the class of the moving icons. Today has a second icon without that
 * class, so that its work stays there while the copy leaves. The row is hidden from screen
 * readers.
 */
import { IonIcon } from '@ionic/react'
import { calendarClearOutline } from 'ionicons/icons'
import { t } from '#/foundation/texts/translator'
import './PushShiftsAnimation.css'

const text = (name: string, ...day: number[]) => t(`orderShifts.pushOrderDialog.animation.${name}`, ...day)

/** Later days make room, then today's work is copied into the gap. */
export const PushShiftsAnimation = () => (
  <div className="push-shifts" aria-hidden="true">
    {[1, 2, 3, 4, 5].map((day) => (
      <div key={day} className="push-shifts-day">
        <div className="push-shifts-place">
          {day === 1 && <IonIcon icon={calendarClearOutline} />}
          <IonIcon icon={calendarClearOutline} className="push-shifts-moving" />
        </div>
        {day === 1 ? text('today') : text('numberedDay', day)}
      </div>
    ))}
  </div>
)
