/*
 * Draws one day of the list and decides what stands under its date. Far from the visible part it
 * is a skeleton; once near, DayFeed reads the day from the device and shows its items, a skeleton
 * while it loads, a notice with a retry, or an offer to add a timesheet. The day does no loading
 * itself: the screen passes down whether it is being asked for and how to ask again.
 */
import { IonButton, IonIcon } from '@ionic/react'
import { add } from 'ionicons/icons'
import { DateTime } from 'luxon'
import { observer } from 'mobx-react-lite'
import { memo, useRef } from 'react'
import { fragments } from '#/data/dashboard/documents'
import { useKnownRecord } from '#/data/dashboard/useKnownRecord'
import { whyMissing } from '#/data/reading/whyMissing'
import { useOffline, useTurnWhenNear } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { PlatformSettingKey } from '#/state/settings/platformSettings'
import { AppStore } from '#/state/stores/AppStore'
import { useLooseTimesheet } from '#/timesheets/creation/addTimesheet'
import { canWriteTimesheets } from '#/timesheets/readOnly'
import { formatLongDate } from '#/util/dates'
import { FeedItem } from './FeedItem'
import { FeedItemSkeleton } from './FeedItemSkeleton'

interface DailyLogDayProps {
  /** "YYYY-MM-DD" */
  date: string
  /**
   * True only while this very day is among those being asked for, so the other days keep their
   * props and memo can skip them.
   */
  isLoading: boolean
  /**
   * Has to stay the same function between renders, or memo would draw each day anew.
   */
  onRetry: () => void
}

/** A day of the daily log under its date. */
export const DailyLogDay = memo(function DailyLogDay({ date, ...loading }: DailyLogDayProps) {
  // The section stays mounted while its content changes, so the ref holds before and after the
  // skeleton gives way.
  const place = useRef<HTMLElement>(null)
  const isNear = useTurnWhenNear(place, '.daily-log')
  return (
    <section ref={place} id={date} className="daily-log-day">
      <h2 className="headline-4 daily-log-day-date">{formatLongDate(DateTime.fromISO(date).toJSDate())}</h2>
      {isNear ? <DayFeed date={date} {...loading} /> : <FeedItemSkeleton />}
    </section>
  )
})

function DayFeed({ date, isLoading, onRetry }: DailyLogDayProps) {
  const day = useKnownRecord('DailyLog', date, fragments.dailyLogFeed, 'dailyLogFeed')
  // What the device knows comes before the loading state, so a refresh doesn't replace a known day
  // with a skeleton.
  if (!day) return isLoading ? <FeedItemSkeleton /> : <UnknownDay onRetry={onRetry} />
  const feed = day.feed ?? []
  // A known day without items, its feed null or empty, differs from an unknown one: there is
  // nothing to retry.
  if (feed.length === 0) return <EmptyDay date={date} />
  return feed.map((item) => <FeedItem key={item.id} {...item} date={date} />)
}

/** The device doesn't have it, and the server didn't answer. */
function UnknownDay({ onRetry }: Pick<DailyLogDayProps, 'onRetry'>) {
  const { offline } = useOffline()
  return (
    <div className="daily-log-day-notice">
      {whyMissing('dailyLog.error')}
      {!offline && (
        <IonButton fill="clear" onClick={onRetry}>
          {t('Retry')}
        </IonButton>
      )}
    </div>
  )
}

const EmptyDay = observer(function EmptyDay({ date }: Pick<DailyLogDayProps, 'date'>) {
  const { offline } = useOffline()
  const { loose } = useLooseTimesheet()
  // Dates written as "YYYY-MM-DD" sort as text in the order of time: "2025-03-10" is ahead of
  // "2025-03-09". Today itself is not ahead, so it still offers the button.
  const isAhead = date > DateTime.now().toISODate()
  const addTimesheet = () => {
    LegacyAnalytics.track('DailyLog', 'List', 'Add Timesheet')
    // The day of this notice is passed along, whereas the screen's own add button names none.
    loose(DateTime.fromISO(date))
  }
  return (
    <div className="daily-log-day-notice">
      {isAhead || AppStore.settingIsTrue(PlatformSettingKey.hideTimesheetAddButton) ? (
        t('dailyLog.noAllocations')
      ) : (
        <IonButton fill="clear" disabled={!canWriteTimesheets(offline)} onClick={addTimesheet}>
          <IonIcon slot="start" icon={add} />
          {t('dailyLog.addTimesheetButton')}
        </IonButton>
      )}
    </div>
  )
})
