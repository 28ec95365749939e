import { useEffect } from 'react'
import { setStatusBar } from '#/device/statusBar'
import { useReleaseBanner } from './useReleaseBanner'

/** The phone's status bar goes with the top of the page, and is light again when the page is left. */
export function useMyDayStatusBar(isToday: boolean): void {
  const { isDisplayed } = useReleaseBanner()
  const isDark = isToday || isDisplayed
  useEffect(() => void setStatusBar(isDark ? '#141414' : '#ffffff', isDark ? 'dark' : 'light'), [isDark])
  useEffect(() => () => void setStatusBar('#ffffff', 'light'), [])
}
