import { DateTime } from 'luxon'
import type { DayDots } from '#/components/classic/inputs/datepicker/CalendarMonth'
import { makeFormattedDate } from '#/util/dates'
import { weekdayLetters } from '#/util/inWords'
import { daysOfWeek } from './isoWeek'
import './WeekHeader.css'

const englishLetters = ['M', 'Tu', 'W', 'Th', 'F', 'Sa', 'Su']

export interface WeekHeaderProps {
  /** Its week is shown. */
  selectedDate: string
  indicators: DayDots
  onSelectDate: (date: string) => void
}

/** The days of a week, with dots for what is to be done on each. */
export function WeekHeader({ selectedDate, indicators, onSelectDate }: WeekHeaderProps) {
  const today = DateTime.now().toISODate()
  const letters = weekdayLetters(englishLetters)
  return (
    <div className="week-header">
      {daysOfWeek(selectedDate).map((day, place) => (
        <button
          key={day}
          type="button"
          aria-label={makeFormattedDate(day).as('longStringDate')}
          aria-current={day === today ? 'date' : undefined}
          aria-pressed={day === selectedDate}
          onClick={() => onSelectDate(day)}
        >
          <span>{letters[place]}</span>
          <span className="week-header-day">{Number(day.slice(-2))}</span>
          <span className="week-header-dots">
            {indicators[day]?.slice(0, 3).map((colour) => (
              <i key={colour} style={{ background: colour }} />
            ))}
          </span>
        </button>
      ))}
    </div>
  )
}
