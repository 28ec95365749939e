import { IonIcon, IonSpinner } from '@ionic/react'
import { chevronBack, chevronForward } from 'ionicons/icons'
import { DateTime, Info } from 'luxon'
import { useState } from 'react'
import { dateInWords } from '#/util/inWords'
import { monthGrid } from '../monthGrid'
import { classNames } from './classNames'
import type { DateIndicators } from './DayIndicator'
import './MonthCalendar.css'

export interface MonthCalendarProps {
  value?: DateTime
  onChange: (day: DateTime) => void
  dateIndicators?: DateIndicators
  /** Only days with dots can be chosen. */
  disableEmptyDays?: boolean
  min?: DateTime
  max?: DateTime
  /** The first day of the month that now shows. */
  onMonthChange?: (month: DateTime) => void
  isLoading?: boolean
}

export function MonthCalendar({
  value,
  onChange,
  dateIndicators = {},
  disableEmptyDays = false,
  min,
  max,
  onMonthChange,
  isLoading = false,
}: MonthCalendarProps) {
  const [month, setMonth] = useState(() => (value ?? DateTime.now()).startOf('month'))
  // The app's own "en" would be that of the United States.
  const firstWeekday = Info.getStartOfWeek({ locale: navigator.language })
  const now = DateTime.now()
  const grid = monthGrid(
    month.year,
    month.toFormat('MM'),
    month.hasSame(now, 'month') ? now.day : undefined,
    firstWeekday,
  )

  const move = (months: number) => {
    const next = month.plus({ months })
    setMonth(next)
    onMonthChange?.(next)
  }

  // Days are compared as texts: the zones of the given dates don't matter.
  const isOutside = (day: string) =>
    (min !== undefined && day < isoDay(min)) || (max !== undefined && day > isoDay(max))

  return (
    <div className="month-calendar">
      <div className="month-calendar-title">
        <button
          type="button"
          aria-label="previous month"
          disabled={isOutside(isoDay(month.minus({ days: 1 })))}
          onClick={() => move(-1)}
        >
          <IonIcon icon={chevronBack} />
        </button>
        <span aria-live="polite">{dateInWords(month, 'LLLL yyyy')}</span>
        <span className="month-calendar-loading">{isLoading && <IonSpinner name="lines-small" />}</span>
        <button
          type="button"
          aria-label="next month"
          disabled={isOutside(isoDay(month.plus({ months: 1 })))}
          onClick={() => move(1)}
        >
          <IonIcon icon={chevronForward} />
        </button>
      </div>
      <div className="month-calendar-grid">
        {weekdays(firstWeekday).map((name, index) => (
          <span key={index} className="month-calendar-weekday">
            {name}
          </span>
        ))}
        {grid.map(({ date, isOtherMonth, isToday }, index) => {
          if (isOtherMonth) return <span key={index} />
          const day = month.set({ day: date })
          const iso = isoDay(day)
          const dots = dateIndicators[iso]
          const isChosen = value !== undefined && iso === isoDay(value)
          return (
            <button
              key={index}
              type="button"
              className={classNames('month-calendar-day', isToday && 'today', isChosen && 'chosen')}
              aria-label={day.toLocaleString(DateTime.DATE_FULL)}
              aria-pressed={isChosen}
              disabled={isOutside(iso) || (disableEmptyDays && !dots?.length)}
              onClick={() => onChange(day)}
            >
              <span className="month-calendar-number">{date}</span>
              <span className="month-calendar-dots">
                {dots?.map((dot, at) => (
                  <span key={at} className={dot} />
                ))}
              </span>
            </button>
          )
        })}
      </div>
    </div>
  )
}

const isoDay = (date: DateTime) => date.toFormat('yyyy-MM-dd')

const weekdays = (first: number) => {
  const names = Info.weekdays('narrow')
  return [...names.slice(first - 1), ...names.slice(0, first - 1)]
}
