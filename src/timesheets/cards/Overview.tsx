import { IonIcon, IonSkeletonText } from '@ionic/react'
import { calendarOutline } from 'ionicons/icons'
import { DateTime } from 'luxon'
import { type ReactNode, useState } from 'react'
import {
  formatClockHours,
  formatDayAndMonth,
  formatIsoTime,
  formatShortDate,
  minutesToHours,
} from '#/util/dates'
import { CalendarModal } from '#/components/kit/CalendarModal'
import type { TimesheetFragment } from '#/data/dashboard/documents'
import { t } from '#/foundation/texts/translator'
import { isDifferentDay } from '../record/overlaps'
import { SectionHeader } from '#/components/kit/SectionHeader'
import './Overview.css'

interface TimesheetOverviewProps {
  /** Wall-clock times. */
  startAt?: string | null
  endAt?: string | null
  workHours: number
  breakHours: number
  /** "YYYY-MM-DD" */
  date: string
  title?: string
  /** Lets the worker move the timesheet to another day, up to today. */
  onDateChange?: (date: string) => void
}

/** When a shift was, and how much of it was work. */
export function TimesheetOverview(props: TimesheetOverviewProps) {
  const { startAt, endAt, workHours, breakHours, date, title, onDateChange } = props
  const times = startAt && endAt ? [formatIsoTime(startAt), formatIsoTime(endAt)] : []
  const isAfterwards = !!onDateChange && !!startAt && isDifferentDay(date, startAt)
  const overnight = !!startAt && !!endAt && (isAfterwards || isDifferentDay(startAt, endAt))
  return (
    <Frame title={title}>
      <div className="timesheet-overview-row" data-testid="day-time-display">
        <div>
          <div className="caption">{t('Shift')}</div>
          {onDateChange ? (
            <DateButton date={date} onChange={onDateChange} />
          ) : (
            <div>{formatShortDate(startAt || date)}</div>
          )}
        </div>
        <div>{isAfterwards ? '' : overnight ? times[0] : times.join(' - ') || '-'}</div>
      </div>
      {overnight && (
        <div className="timesheet-overview-row" data-testid="day-time-display-overnight">
          <div>{formatShortDate(endAt)}</div>
          <div>{isAfterwards ? times.join(' - ') : times[1]}</div>
        </div>
      )}
      <hr />
      <Total testId="work-total-display" label={t('timesheet.overview.work')} hours={workHours} />
      <Total testId="break-total-display" label={t('timesheet.overview.break')} hours={breakHours} />
    </Frame>
  )
}

interface TimesheetHoursProps extends Pick<TimesheetOverviewProps, 'onDateChange'> {
  timesheet: Pick<TimesheetFragment, 'date' | 'startAt' | 'endAt' | 'payableHours' | 'breakMinutes'>
}

export const TimesheetHours = ({ timesheet, onDateChange }: TimesheetHoursProps) => (
  <TimesheetOverview
    date={timesheet.date}
    startAt={timesheet.startAt}
    endAt={timesheet.endAt}
    workHours={timesheet.payableHours ?? 0}
    breakHours={minutesToHours(timesheet.breakMinutes ?? 0)}
    onDateChange={onDateChange}
  />
)

const Frame = ({ title, children }: { title?: string; children: ReactNode }) => (
  <>
    {title && <SectionHeader text={title} />}
    <div className="card-list timesheet-overview">{children}</div>
  </>
)

const Total = ({ testId, label, hours }: { testId: string; label: string; hours: number }) => (
  <div className={hours ? 'timesheet-overview-row total' : 'timesheet-overview-row'} data-testid={testId}>
    <div>{label}</div>
    <div>{t('dailyLog.payableTime', formatClockHours(hours))}</div>
  </div>
)

function DateButton({ date, onChange }: { date: string; onChange: (date: string) => void }) {
  const [isOpen, setOpen] = useState(false)
  const day = DateTime.fromISO(date)
  return (
    <>
      <button type="button" className="timesheet-overview-date" onClick={() => setOpen(true)}>
        {formatDayAndMonth(day)}
        <IonIcon icon={calendarOutline} aria-hidden="true" />
      </button>
      <CalendarModal
        isOpen={isOpen}
        value={day}
        max={DateTime.now()}
        onClose={() => setOpen(false)}
        onChange={(chosen) => {
          setOpen(false)
          onChange(chosen.toISODate()!)
        }}
      />
    </>
  )
}

const Bar = () => <IonSkeletonText animated style={{ width: 100 }} />

export const TimesheetOverviewSkeleton = () => (
  <div aria-busy="true">
    <div className="timesheet-overview-heading">
      <Bar />
    </div>
    <Frame>
      {['shift', 'work', 'break'].map((row) => (
        <div key={row} className="timesheet-overview-row">
          <Bar />
          <Bar />
        </div>
      ))}
    </Frame>
  </div>
)
