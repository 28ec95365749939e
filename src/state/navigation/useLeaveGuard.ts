import { useEffect, useEffectEvent, useState } from 'react'
import { RouteStore } from './RouteStore'

/**
 * Gives the page on top its own way back: the header's, the phone's and the browser's back all run `leave`,
 * which moves on with `RouteStore.pop` or `popModal` when the user may go. Without a function the page is left at once.
 */
export function useLeaveGuard(leave: (() => void) | undefined): void {
  const [actionId] = useState(() => RouteStore.actionId)
  const go = useEffectEvent(() => leave?.())
  const isGuarded = !!leave
  useEffect(() => {
    if (isGuarded) return RouteStore.registerLeaveGuard({ actionId, leave: () => go() })
  }, [actionId, isGuarded])
}
