import type { DateTime } from 'luxon'
import { useEffect, useLayoutEffect, useRef, useState, type ReactNode } from 'react'
import { cardAdvance, centreIndex, centringOffset, stripDays } from './stripGeometry'
import './DateStrip.css'

export interface DateStripProps {
  selectedDate: DateTime
  onDateSelected: (date: DateTime) => void
  /** The tap on a card calls `onDateClicked` with its date. */
  renderDateCard: (card: {
    date: DateTime
    selectedDate: DateTime
    onDateClicked: (date: DateTime) => void
  }) => ReactNode
  /** The day in the middle changed while the user scrolls. */
  onScroll?: (date: DateTime) => void
  /** The scrolling settled: the day one screen ahead in its direction. */
  onScrollEnd?: (date: DateTime) => void
  scrollAnimationMilliseconds?: number
}

/** Cards drawn beyond the visible ones, on each side. */
const overscan = 6
/** Pixels between two scroll events of a finger that has nearly come to rest. */
const slowStep = 5
const settleDelay = 50

/** A strip of day cards to scroll through, the selected day in the middle. */
export function DateStrip({
  selectedDate,
  onDateSelected,
  renderDateCard,
  onScroll,
  onScrollEnd,
  scrollAnimationMilliseconds = 300,
}: DateStripProps) {
  const strip = useRef<HTMLDivElement>(null)
  const [days] = useState(stripDays)
  const selectedIndex = days.indexOf(selectedDate)
  const [centre, setCentre] = useState(selectedIndex)

  // What is remembered between events, and never drawn.
  const [motion] = useState(() => ({
    offset: 0,
    /** Where the strip put itself: the scroll event that tells of it is not the user's. */
    ownOffset: NaN,
    centre: selectedIndex,
    tappedIndex: NaN,
    isTouched: false,
    direction: 0,
    frame: 0,
    settling: undefined as ReturnType<typeof setTimeout> | undefined,
  }))
  const listeners = useRef({ onScroll, onScrollEnd })
  useEffect(() => {
    listeners.current = { onScroll, onScrollEnd }
  })

  const width = () => strip.current?.clientWidth || window.innerWidth

  const moveTo = (offset: number) => {
    const element = strip.current
    if (!element) return
    element.scrollLeft = offset
    motion.offset = motion.ownOffset = element.scrollLeft
    motion.centre = centreIndex(motion.offset, width())
    setCentre(motion.centre)
  }

  const glideTo = (index: number) => {
    const from = motion.offset
    const target = centringOffset(index, width())
    const start = performance.now()
    const step = (now: number) => {
      const elapsed = Math.min((now - start) / scrollAnimationMilliseconds, 1)
      moveTo(elapsed < 1 ? from + (target - from) * (1 - Math.cos((elapsed * Math.PI) / 2)) : target)
      if (elapsed < 1) motion.frame = requestAnimationFrame(step)
    }
    cancelAnimationFrame(motion.frame)
    motion.frame = requestAnimationFrame(step)
  }

  useLayoutEffect(() => {
    // The strip already glides to a day that was tapped on it.
    if (motion.tappedIndex === selectedIndex) return
    cancelAnimationFrame(motion.frame)
    moveTo(centringOffset(selectedIndex, width()))
    motion.tappedIndex = NaN
    // oxlint-disable-next-line react/exhaustive-deps -- only another day moves the strip
  }, [selectedIndex])

  useEffect(
    () => () => {
      cancelAnimationFrame(motion.frame)
      clearTimeout(motion.settling)
    },
    [motion],
  )

  const settle = () => {
    clearTimeout(motion.settling)
    if (!motion.direction) return
    const screen = Math.round(width() / cardAdvance)
    const ahead = days.at(motion.centre + motion.direction * screen)
    motion.settling = setTimeout(() => {
      motion.direction = 0
      if (ahead) listeners.current.onScrollEnd?.(ahead)
    }, settleDelay)
  }

  const scrolled = () => {
    const offset = strip.current?.scrollLeft ?? 0
    if (Math.abs(offset - motion.ownOffset) < 1) return
    const moved = offset - motion.offset
    motion.ownOffset = NaN
    motion.offset = offset
    if (moved) motion.direction = Math.sign(moved)

    const index = centreIndex(offset, width())
    if (index !== motion.centre) {
      motion.centre = index
      setCentre(index)
      const day = days.at(index)
      if (day) listeners.current.onScroll?.(day)
    }
    if (offset === 0 || !motion.isTouched || Math.abs(moved) <= slowStep) settle()
  }

  const touched = () => {
    motion.isTouched = true
    cancelAnimationFrame(motion.frame)
  }
  const released = () => {
    motion.isTouched = false
    settle()
  }

  const onDateClicked = (date: DateTime) => {
    motion.tappedIndex = days.indexOf(date)
    onDateSelected(date)
    glideTo(motion.tappedIndex)
  }

  const reach = Math.ceil(width() / cardAdvance / 2) + overscan
  const first = Math.max(centre - reach, 0)
  const last = Math.min(centre + reach, days.count - 1)
  return (
    <div
      ref={strip}
      className="date-strip"
      onScroll={scrolled}
      onTouchStart={touched}
      onTouchEnd={released}
      onTouchCancel={released}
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
