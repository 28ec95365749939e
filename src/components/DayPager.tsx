import { type ReactNode, useEffect, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import type { Swiper } from 'swiper'
import { Slides } from './Slides'
import './DayPager.css'

interface DayPagerProps {
  /** Shown while the other day slides in. */
  placeholder: ReactNode
  children: ReactNode
  /** Called when the slide has come to rest; the pager then shows the new day in its middle. */
  onSwipe: (days: -1 | 1) => void
}

const MIDDLE = 1
/** The day itself comes first: nobody swipes sooner. */
const NEIGHBOURS_AFTER_MS = 300

/** One day between its neighbours, to be swiped through without end. */
export function DayPager({ placeholder, children, onSwipe }: DayPagerProps) {
  const pager = useRef<Swiper>(null)
  const [hasNeighbours, setHasNeighbours] = useState(false)
  useEffect(() => {
    const timer = setTimeout(() => setHasNeighbours(true), NEIGHBOURS_AFTER_MS)
    return () => clearTimeout(timer)
  }, [])
  const neighbour = <>{hasNeighbours && placeholder}</>

  const settle = (index: number) => {
    if (index === MIDDLE) return
    pager.current?.once('transitionEnd', (swiper: Swiper) => {
      // Thumbs change their mind: what counts is where the slide came to rest.
      if (swiper.activeIndex === MIDDLE) return
      flushSync(() => onSwipe(swiper.activeIndex < MIDDLE ? -1 : 1))
      swiper.slideTo(MIDDLE, 0, false)
    })
  }
  return (
    <Slides
      ref={pager}
      className="day-pager"
      slideClassName="day-pager-slide"
      initialIndex={MIDDLE}
      onChange={settle}
    >
      {neighbour}
      {children}
      {neighbour}
    </Slides>
  )
}
