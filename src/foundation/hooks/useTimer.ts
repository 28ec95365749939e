import type { DateTime } from 'luxon'
import { serverNow } from '#/util/serverTime'
import { useCallback, useEffect, useRef, useState } from 'react'

interface TimerOptions {
  /** In milliseconds. */
  interval?: number
  startAt: DateTime
  autoRun?: boolean
}

/** Whole seconds as "h:mm:ss", the hours not limited to 24; "0:00:00" before the start. */
export function elapsedText(milliseconds: number): string {
  const seconds = Math.max(0, Math.floor(milliseconds / 1000))
  const two = (value: number) => String(value).padStart(2, '0')
  return `${Math.floor(seconds / 3600)}:${two(Math.floor(seconds / 60) % 60)}:${two(seconds % 60)}`
}

/** A clock that shows how long something has been running. */
export function useTimer({ interval = 1000, startAt, autoRun = false }: TimerOptions) {
  const [now, setNow] = useState(serverNow)
  const ticker = useRef<ReturnType<typeof setInterval>>(undefined)
  const started = startAt.toMillis()

  const startTimer = useCallback(() => {
    clearInterval(ticker.current)
    ticker.current = setInterval(() => setNow(serverNow()), interval)
  }, [interval])

  useEffect(() => {
    if (autoRun) startTimer()
    return () => clearInterval(ticker.current)
  }, [autoRun, started, startTimer])

  return { diff: elapsedText(now - started), startTimer }
}
