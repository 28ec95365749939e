import { DateTime, Info } from 'luxon'
import { memo } from 'react'
import { classNames } from '#/components/kit/classNames'
import { padTwoDigits } from '#/util/dates'
import { dateInWords } from '#/util/inWords'

interface CalendarYearProps {
  year: number
  /** "YYYY-MM-DD" */
  selected: string | undefined
  today: string
  /** 1 to 12 */
  onMonthClick: (year: number, month: number) => void
}

/** In pixels. */
export const yearHeight = 202

export const CalendarYear = memo(function CalendarYear(props: CalendarYearProps) {
  const { year, selected, today, onMonthClick } = props
  return (
    <>
      <div className="calendar-title">{year}</div>
      <div className="calendar-year">
        {Info.months('short').map((name, place) => {
          const month = `${year}-${padTwoDigits(place + 1)}`
          const isChosen = selected?.startsWith(month)
          return (
            <button
              key={name}
              type="button"
              className="calendar-cell"
              aria-label={dateInWords(DateTime.local(year, place + 1), 'LLLL yyyy')}
              aria-pressed={isChosen}
              onClick={() => onMonthClick(year, place + 1)}
            >
              <span
                className={classNames(
                  'calendar-mark',
                  isChosen && 'chosen',
                  today.startsWith(month) && 'now',
                )}
              >
                {name}
              </span>
            </button>
          )
        })}
      </div>
    </>
  )
})
