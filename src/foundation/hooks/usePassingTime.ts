import { useEffect, useState } from 'react'

const INTERVAL_MS = 5000
const minute = () => Math.floor(Date.now() / 60_000)

/** Draws again each minute: while the page is open a check-in becomes possible, and today becomes yesterday. */
export function usePassingTime(): void {
  const [, setMinute] = useState(minute)
  useEffect(() => {
    const ticker = setInterval(() => setMinute(minute()), INTERVAL_MS)
    return () => clearInterval(ticker)
  }, [])
}
