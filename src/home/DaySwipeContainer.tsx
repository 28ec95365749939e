import { type ReactNode, useEffect, useRef } from 'react'
import { DayPager } from '#/components/DayPager'
import { AllocationCardSkeleton } from '#/components/kit/AllocationCard'
import { useTurn } from '#/foundation/hooks'
import { sessionVar } from '#/util/sessionVar'
import './DaySwipeContainer.css'

/** How far the list was scrolled when the worker left the page. */
const scrollPositionVar = sessionVar(0)

interface DaySwipeContainerProps {
  /** "YYYY-MM-DD"; another day begins at its top. */
  date: string
  onSwipe: (days: -1 | 1) => void
  children: ReactNode
}

/** The scrolling list of a day; a swipe leads to the next one. */
export function DaySwipeContainer({ date, onSwipe, children }: DaySwipeContainerProps) {
  const list = useRef<HTMLDivElement>(null)
  const shownDate = useRef(date)

  // Its cards have had theirs.
  const isWhole = useTurn()
  useEffect(() => {
    if (isWhole) list.current?.scrollTo({ top: scrollPositionVar(), behavior: 'smooth' })
  }, [isWhole])
  useEffect(() => {
    if (shownDate.current !== date) list.current?.scrollTo({ top: 0 })
    shownDate.current = date
  }, [date])

  return (
    <DayPager
      placeholder={
        <div className="day-list">
          <AllocationCardSkeleton />
        </div>
      }
      onSwipe={onSwipe}
    >
      <div
        ref={list}
        // The kit pulls this list to refresh the page.
        className="day-list ion-content-scroll-host"
        data-testid="day-list"
        onScroll={({ currentTarget }) => scrollPositionVar(currentTarget.scrollTop)}
      >
        {children}
      </div>
    </DayPager>
  )
}
