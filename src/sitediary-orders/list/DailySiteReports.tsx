/*
 * Renders the diary page of one selected day: a date picker with coloured dots above the list of
 * that day's entries. The selected day lives in `SiteDiaryStore`, so the picker, the arrows and
 * the list's swipes all change it through `changeDate`, and the observer component renders again
 * with the new value. The dots merge two sources: server diaries, fetched once when the page
 * mounts, and local drafts, read again at every render. Leaving by the app bar or through the
 * leave guard runs the same `leave`, which resets the day before the route is popped.
 */
import { DateTime } from 'luxon'
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { AppBar } from '#/components/classic/AppBar'
import { DatePickerInput } from '#/components/classic/inputs/datepicker/DatePickerInput'
import { SkeletonText } from '#/components/classic/SkeletonText'
import { getSiteDiaryDateList } from '#/data/queryapi/reads'
import { useDocumentTitle } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { RouteStore } from '#/state/navigation/RouteStore'
import { useLeaveGuard } from '#/state/navigation/useLeaveGuard'
import { listSiteDiaryDrafts } from '../loading/drafts'
import { SiteDiaryStore } from '../models/SiteDiaryStore'
import { trackSiteDiaryEvent } from '../parts/trackSiteDiaryEvent'
import type { SiteDiaryListStatus } from './diaryCards'
import { SiteDiaryDayList } from './SiteDiaryDayList'
import { useShortWait } from './useShortWait'
import './list.css'

interface DatedDiary {
  date: string
  status: SiteDiaryListStatus
}

/**
 * Covers the three statuses that `findDiaries` and `findDrafts` produce. `dotsOf` asserts that an
 * entry exists, so a further status in `DatedDiary` needs a colour here too.
 */
const dotColors: Partial<Record<SiteDiaryListStatus, string>> = {
  approved: '#7AC74F',
  submitted: '#007AF5',
  saved: '#8D8E8E',
}

/** Under each day of the calendar the colours of its diaries. */
function dotsOf(diaries: readonly DatedDiary[]): Record<string, string[]> {
  const dots: Record<string, string[]> = {}
  for (const { date, status } of diaries) {
    // The first diary of a date creates its array, and later ones add to that same array.
    const colors = (dots[date] ??= [])
    const color = dotColors[status]!
    // One dot per colour, not per diary: two submitted diaries and one draft on the same day give
    // `['#007AF5', '#8D8E8E']`.
    if (!colors.includes(color)) colors.push(color)
  }
  return dots
}

async function findDiaries(): Promise<DatedDiary[]> {
  const onServer = await getSiteDiaryDateList(FeatureFlags.site_diary_v3.isEnabled())
  // The first ten characters are the "YYYY-MM-DD" part, the form in which days are grouped by
  // `dotsOf`. A diary counts as approved as soon as it has a client signature; without one it is
  // submitted.
  return onServer.map(({ site_diary_date, client_signature }) => ({
    date: site_diary_date.slice(0, 10),
    status: client_signature ? 'approved' : 'submitted',
  }))
}
const findDrafts = (): DatedDiary[] =>
  listSiteDiaryDrafts().map(({ item }) => ({ date: item.date, status: 'saved' }))

const goToToday = () => SiteDiaryStore.setSummary({ date: DateTime.now().startOf('day') })

/** The next time the list begins at today. */
function leave(): void {
  // The store outlives this page, so the day has to be reset here; otherwise the effect on mount
  // would find the old date and keep it.
  goToToday()
  RouteStore.pop()
}

/**
 * Used for every change of day by the user, so that the store and the tracked event stay together.
 * `goToToday` bypasses it and therefore tracks nothing.
 */
const changeDate = (date: DateTime, action: string, properties?: object) => {
  SiteDiaryStore.setSummary({ date })
  trackSiteDiaryEvent('List', action, { ...properties })
}

/** A supervisor's site diaries, day by day, in the design that the tenant has. */
export const DailySiteReports = observer(function DailySiteReports() {
  const [onServer, setOnServer] = useState<DatedDiary[]>()
  const isWaiting = useShortWait(!onServer)
  useDocumentTitle(t('siteDiary.header'))
  useLeaveGuard(leave)
  // Fills in today only when the store has no date, so a day that was set before the page mounted
  // is kept.
  useEffect(() => {
    if (!SiteDiaryStore.siteDiarySummary.date) goToToday()
  }, [])
  useEffect(() => void findDiaries().then(setOnServer), [])

  // Effects run after the first render, so that render needs its own fallback to today.
  const date = SiteDiaryStore.siteDiarySummary.date ?? DateTime.now().startOf('day')
  // Luxon dates are immutable: `minus` and `plus` return a new value and leave the one in the
  // store untouched.
  const previous = () => changeDate(date.minus({ days: 1 }), 'Previous Day Clicked')
  const next = () => changeDate(date.plus({ days: 1 }), 'Next Day Clicked')
  return (
    <div className="site-diary-page">
      <AppBar title={t('siteDiary.header')} onBack={leave} />
      {isWaiting ? (
        <>
          <SkeletonText />
          <SkeletonText />
        </>
      ) : (
        <>
          <DatePickerInput
            inputVariant="ghost"
            date={date.toISODate()}
            indicators={dotsOf([...(onServer ?? []), ...findDrafts()])}
            onDateChange={(chosen) => changeDate(DateTime.fromISO(chosen), 'Date Selected', { date: chosen })}
            onPrevious={previous}
            onNext={next}
          />
          <SiteDiaryDayList selectedDate={date.toISODate()!} onPrevious={previous} onNext={next} />
        </>
      )}
    </div>
  )
})
