import type { DateTime } from 'luxon'
import { useEffect, useLayoutEffect, useState, type ReactNode } from 'react'
import { stripDays } from './stripDays'
import { cardAdvance, StripScroller, type StripListeners } from './StripScroller'
import './DateStrip.css'

export interface DateStripProps extends StripListeners {
  selectedDate: DateTime
  onDateSelected: (date: DateTime) => void
  /** The tap on a card calls `onDateClicked` with its date. */
  renderDateCard: (card: {
    date: DateTime
    selectedDate: DateTime
    onDateClicked: (date: DateTime) => void
  }) => ReactNode
  scrollAnimationMilliseconds?: number
}

/** Cards drawn beyond the visible ones, on each side. */
const overscan = 6

/** A strip of day cards to scroll through, the selected day in the middle. */
export function DateStrip({
  selectedDate,
  onDateSelected,
  renderDateCard,
  onScroll,
  onScrollEnd,
  scrollAnimationMilliseconds = 300,
}: DateStripProps) {
  const [days] = useState(stripDays)
  const selectedIndex = days.indexOf(selectedDate)
  const [centre, setCentre] = useState(selectedIndex)
  const [shownIndex, setShownIndex] = useState(selectedIndex)
  // The strip goes there once it is drawn: drawn around the former day, it would be drawn twice.
  if (shownIndex !== selectedIndex) {
    setShownIndex(selectedIndex)
    setCentre(selectedIndex)
  }
  const [scroller] = useState(() => new StripScroller(days, setCentre))

  useEffect(() => scroller.listen({ onScroll, onScrollEnd }))
  useLayoutEffect(() => scroller.show(selectedIndex), [scroller, selectedIndex])

  const onDateClicked = (date: DateTime) => {
    scroller.glideTo(days.indexOf(date), scrollAnimationMilliseconds)
    onDateSelected(date)
  }

  const reach = Math.ceil(window.innerWidth / cardAdvance / 2) + overscan
  const first = Math.max(centre - reach, 0)
  const last = Math.min(centre + reach, days.count - 1)
  return (
    <div
      ref={scroller.attach}
      className="date-strip"
      onScroll={scroller.scrolled}
      onTouchStart={scroller.touched}
      onTouchEnd={scroller.released}
      onTouchCancel={scroller.released}
    >
      <div className="date-strip-days" style={{ width: days.count * cardAdvance }}>
        {Array.from({ length: Math.max(last - first + 1, 0) }, (_, place) => {
          const index = first + place
          return (
            <div key={index} className="date-strip-day" style={{ left: index * cardAdvance }}>
              {renderDateCard({ date: days.at(index)!, selectedDate, onDateClicked })}
            </div>
          )
        })}
      </div>
    </div>
  )
}
