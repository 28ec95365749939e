/*
 * Draws the review page's content: the work and break hours of all timesheets added up, then one
 * section for each timesheet. A section takes its place, day, times and counts from reviewedFields
 * and asks for offline errors under the timesheet's cache id. Those errors mark the card, and the
 * failed operation is handed on when the card is tapped.
 */
import { moon } from 'ionicons/icons'
import { ChevronCardList } from '#/components/kit/ChevronCardList'
import { classNames } from '#/components/kit/classNames'
import { ItemField } from '#/components/kit/ItemField'
import { SectionHeader } from '#/components/kit/SectionHeader'
import { cacheId } from '#/data/dashboard/cacheId'
import type { TimesheetFragment } from '#/data/dashboard/documents'
import { t } from '#/foundation/texts/translator'
import { useOfflineOperationErrors } from '#/offline/queue/useOfflineOperationErrors'
import { formatTimesheetEntryCounts } from '#/timesheets/cards/entryCounts'
import { openTimesheetOrRetry } from '#/timesheets/openTimesheetOrRetry'
import { endsBeforeOrOnOtherDay, formatClockHours, formatFullDate, formatTimeRange } from '#/util/dates'
import { reviewedFields } from './reviewedFields'
import './TimesheetReviewList.css'

/**
 * A missing value counts as zero, so 7.5, null and 2 make 9.5, and an empty list makes 0.
 */
const sum = (values: (number | null)[]) => values.reduce<number>((total, value) => total + (value ?? 0), 0)

/** The hours of all timesheets together, and what each says. */
export function TimesheetReviewList({ timesheets }: { timesheets: readonly TimesheetFragment[] }) {
  // Breaks are added up in minutes and divided by 60 for display, since HoursTotal takes hours: 45
  // and 30 minutes make 75, shown from 1.25 hours. Payable hours go in undivided.
  const breakMinutes = sum(timesheets.map((timesheet) => timesheet.breakMinutes))
  return (
    <>
      <SectionHeader text={t('timesheet.review.totalHours')} />
      <div className="card-list hours-totals">
        <HoursTotal
          label={t('dailyLog.workTime')}
          totalHours={sum(timesheets.map(({ payableHours }) => payableHours))}
        />
        <HoursTotal label={t('dailyLog.breakTime')} totalHours={breakMinutes / 60} />
      </div>
      {timesheets.map((timesheet) => (
        <TimesheetReviewSection key={timesheet.id} timesheet={timesheet} />
      ))}
    </>
  )
}

/**
 * A total of zero is still shown, but gets a class of its own for styling.
 */
const HoursTotal = ({ label, totalHours }: { label: string; totalHours: number }) => (
  <div className={classNames(!totalHours && 'nothing')} data-testid="daily-log-time-display">
    {`${label}: `}
    <strong>{formatClockHours(totalHours)}</strong>
  </div>
)

function TimesheetReviewSection({ timesheet }: { timesheet: TimesheetFragment }) {
  const { id } = timesheet
  // Errors are looked up by cache id, whereas opening the timesheet takes the plain id.
  const { offlineErrors, failedOperation } = useOfflineOperationErrors(cacheId('Timesheet', id))
  const { place, day, startAt, endAt, counts } = reviewedFields(timesheet)
  // Both ends must be known. If one is missing there is no moon, and the time field below gets no
  // range either.
  const isOvernight = !!startAt && !!endAt && endsBeforeOrOnOtherDay(startAt, endAt)
  return (
    <>
      <SectionHeader text={place.toUpperCase()} />
      <ChevronCardList
        className={classNames('timesheet-review-card', offlineErrors && 'error')}
        onClick={() => openTimesheetOrRetry(id, failedOperation)}
      >
        <ItemField readonly label={t('timesheet.review.startDate')} value={formatFullDate(day)} />
        <ItemField
          readonly
          label={t('timesheet.time')}
          value={startAt && endAt && formatTimeRange(startAt, endAt)}
          iconEnd={isOvernight ? moon : undefined}
        />
        <ItemField
          readonly
          noLine
          label={t('timesheet.review.entries')}
          value={formatTimesheetEntryCounts(counts)}
        />
      </ChevronCardList>
    </>
  )
}
