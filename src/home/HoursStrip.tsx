import { IonIcon, IonSpinner } from '@ionic/react'
import { chevronUp, warning } from 'ionicons/icons'
import { DateTime } from 'luxon'
import { useState } from 'react'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { formatDecimalHours } from '#/util/dates'
import { hoursInWords } from '#/util/inWords'
import type { DailyWorkerHoursFragment } from '#/data/dashboard/documents'
import { useTurn } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { useWeeklyWorkerHours } from './useMyDayData'
import './HoursStrip.css'

interface HoursCounterProps {
  title: string
  hours: number
  /** More is to come. */
  isInProgress: boolean
}

const HoursCounter = ({ title, hours, isInProgress }: HoursCounterProps) => (
  <div className="hours-counter">
    <div className="hours-counter-value">
      {hoursInWords(hours)}
      {isInProgress && <IonIcon icon={warning} color="warning" aria-label={t('InProgress')} />}
    </div>
    <div className="hours-counter-title">{title}</div>
  </div>
)

const WeekDayHours = ({ date, submittedHours, hasTimesheetInProgress }: DailyWorkerHoursFragment) => (
  <div className="hours-day">
    <div>{DateTime.fromISO(date).toFormat('cccc').charAt(0).toUpperCase()}</div>
    <div className="hours-day-value">{submittedHours ? formatDecimalHours(submittedHours) : '-'}</div>
    {hasTimesheetInProgress && <IonIcon icon={warning} color="warning" aria-label={t('InProgress')} />}
  </div>
)

/** The hours of the day and of its week; a tap shows every day of the week. */
export function HoursStrip({ date }: { date: DateTime }) {
  const [isExpanded, setExpanded] = useState(false)
  const isWeekDrawn = useTurn()
  const { data, loading } = useWeeklyWorkerHours(date.toISODate()!)
  const week = data ?? []
  const day = week.find((other) => other.date === date.toISODate())

  const toggle = () => {
    if (!isExpanded) LegacyAnalytics.track('My Day', 'Daily Worker Hours', 'Daily Worker Hours Opened')
    setExpanded(!isExpanded)
  }
  return (
    <button
      type="button"
      className={isExpanded ? 'hours-strip expanded' : 'hours-strip'}
      aria-expanded={isExpanded}
      data-testid="hours-strip"
      onClick={toggle}
    >
      <div className="hours-strip-totals">
        <HoursCounter
          title={t('myDay.dailyTotal')}
          hours={day?.submittedHours ?? 0}
          isInProgress={!!day?.hasTimesheetInProgress}
        />
        <HoursCounter
          title={t('myDay.weeklyTotal')}
          hours={week.reduce((total, { submittedHours }) => total + (submittedHours ?? 0), 0)}
          isInProgress={week.some(({ hasTimesheetInProgress }) => hasTimesheetInProgress)}
        />
      </div>
      <div className="hours-strip-week" inert={!isExpanded}>
        {loading && week.length === 0 ? (
          <IonSpinner name="circular" />
        ) : (
          isWeekDrawn && week.map((other) => <WeekDayHours key={other.date} {...other} />)
        )}
      </div>
      <IonIcon className="hours-strip-chevron" icon={chevronUp} aria-hidden="true" />
    </button>
  )
}
