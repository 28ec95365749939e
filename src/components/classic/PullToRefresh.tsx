import { useEffect, useEffectEvent, useState, type RefObject } from 'react'
import { wait } from '#/util/wait'
import { classNames } from '../kit/classNames'
import './PullToRefresh.css'

interface PullToRefreshProps {
  onRefresh: () => Promise<unknown> | void
  /** The page's scrolling content. */
  contentRef: RefObject<HTMLElement | null>
}

/** Pixels to pull. */
const threshold = 150
const sensitivity = 10
const shortestRefresh = 600
const circumference = 2 * Math.PI * 16

export function PullToRefresh({ onRefresh, contentRef }: PullToRefreshProps) {
  const [distance, setDistance] = useState(0)
  const [isRefreshing, setIsRefreshing] = useState(false)
  const work = useEffectEvent(onRefresh)

  useEffect(() => {
    const content = contentRef.current
    if (!content) return
    let startY: number | undefined
    let isBusy = false

    const refresh = async () => {
      isBusy = true
      setIsRefreshing(true)
      const shownLongEnough = wait(shortestRefresh)
      try {
        await work()
      } catch (error) {
        console.error('[gt]: The page could not be refreshed:', error)
      } finally {
        await shownLongEnough
        isBusy = false
        setIsRefreshing(false)
        setDistance(0)
      }
    }

    const listeners = {
      touchstart: (event: TouchEvent) => {
        if (content.scrollTop <= 0) startY = event.touches[0].pageY
      },
      touchmove: (event: TouchEvent) => {
        if (startY === undefined) return
        const pulled = event.touches[0].pageY - startY
        setDistance(pulled)
        if (!isBusy && pulled > threshold) void refresh()
      },
      touchend: () => {
        startY = undefined
        setDistance(0)
      },
    }
    const { touchstart, touchmove, touchend } = listeners
    content.addEventListener('touchstart', touchstart, { passive: true })
    content.addEventListener('touchmove', touchmove, { passive: true })
    content.addEventListener('touchend', touchend)
    content.addEventListener('touchcancel', touchend)
    return () => {
      content.removeEventListener('touchstart', touchstart)
      content.removeEventListener('touchmove', touchmove)
      content.removeEventListener('touchend', touchend)
      content.removeEventListener('touchcancel', touchend)
    }
  }, [contentRef])

  const pulled = isRefreshing ? threshold : Math.min(Math.max(distance, 0), threshold)
  if (pulled === 0) return null
  const share = pulled / threshold
  return (
    <>
      {isRefreshing && <div className="pull-to-refresh-shield" />}
      <div
        className={classNames('pull-to-refresh', isRefreshing && 'refreshing')}
        role="progressbar"
        style={{ top: `${pulled / sensitivity - 9}rem`, opacity: share }}
      >
        <svg viewBox="0 0 40 40">
          <circle
            cx="20"
            cy="20"
            r="16"
            strokeDasharray={`${circumference * (isRefreshing ? 0.7 : share)} ${circumference}`}
          />
        </svg>
      </div>
    </>
  )
}
