import { DateTime } from 'luxon'
import { memo } from 'react'
import { classNames } from '#/components/kit/classNames'
import { monthGrid, type GridDay } from '#/components/monthGrid'
import { padTwoDigits } from '#/util/dates'
import { dateInWords, weekdayLetters } from '#/util/inWords'
import { Icon } from '../../Icon'

/** The colours of the dots under each day, by "YYYY-MM-DD". */
export type DayDots = Readonly<Record<string, readonly string[]>>

interface CalendarMonthProps {
  year: number
  /** 1 to 12 */
  month: number
  /** "YYYY-MM-DD", as all days here. */
  selected: string | undefined
  today: string
  /** No later one can be chosen. */
  lastDay?: string
  indicators?: DayDots
  onDayClick: (day: string) => void
  onYearClick: (year: number) => void
}

/** In pixels. */
export const monthHeight = 355

export const CalendarMonth = memo(function CalendarMonth(props: CalendarMonthProps) {
  const { year, month, selected, today, lastDay, indicators, onDayClick, onYearClick } = props
  return (
    <>
      <button type="button" className="calendar-title" onClick={() => onYearClick(year)}>
        <Icon name="goBack" size="medium" color="primary" />
        {dateInWords(DateTime.local(year, month), 'LLLL yyyy')}
      </button>
      <div className="calendar-month">
        {weekdayLetters().map((weekday, place) => (
          <span key={place} className="calendar-weekday">
            {weekday}
          </span>
        ))}
        {monthGrid(year, padTwoDigits(month)).map((cell) => {
          const day = dayOf(cell, year, month)
          const isChosen = !cell.isOtherMonth && day === selected
          const isNow = !cell.isOtherMonth && day === today
          const dots = indicators?.[day]
          return (
            <button
              key={day}
              type="button"
              className={classNames('calendar-cell', cell.isOtherMonth && 'other-month')}
              aria-label={dateInWords(DateTime.fromISO(day), 'd LLLL yyyy')}
              aria-pressed={isChosen}
              disabled={!!lastDay && day > lastDay}
              onClick={() => onDayClick(day)}
            >
              <span className={classNames('calendar-mark', isChosen && 'chosen', isNow && 'now')}>
                {cell.date}
              </span>
              {dots && (
                <span className="calendar-dots">
                  {dots.slice(0, 3).map((background, place) => (
                    <span key={place} style={{ background }} />
                  ))}
                </span>
              )}
            </button>
          )
        })}
      </div>
    </>
  )
})

/** The days around a month may belong to the year before or after. */
function dayOf({ date, month, isOtherMonth }: GridDay, year: number, shownMonth: number): string {
  const isYearBefore = isOtherMonth && shownMonth === 1 && month === '12'
  const isYearAfter = isOtherMonth && shownMonth === 12 && month === '01'
  return `${year - Number(isYearBefore) + Number(isYearAfter)}-${month}-${padTwoDigits(date)}`
}
