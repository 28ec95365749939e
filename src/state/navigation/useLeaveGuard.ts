import { useEffect, useRef, useState } from 'react'
import { RouteStore } from './RouteStore'

/**
 * Gives the page on top its own way back: the header's, the phone's and the browser's back all run `leave`,
 * which moves on with `RouteStore.pop` or `popModal` when the user may go. Without a function the page is left at once.
 */
export function useLeaveGuard(leave: (() => void) | undefined): void {
  const [actionId] = useState(() => RouteStore.actionId)
  const newest = useRef(leave)
  useEffect(() => {
    newest.current = leave
  })
  const isGuarded = !!leave
  useEffect(() => {
    if (!isGuarded) return
    return RouteStore.registerLeaveGuard({ actionId, leave: () => newest.current?.() })
  }, [actionId, isGuarded])
}
