import { useEffect, useEffectEvent, useState } from 'react'
import { type LeaveQuestion, RouteStore } from './RouteStore'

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

/** Asks before the page on top is left, whichever way: by a back button, or for another page. */
export function useLeaveQuestion(ask: LeaveQuestion | false | undefined): void {
  const [actionId] = useState(() => RouteStore.actionId)
  const question = useEffectEvent<LeaveQuestion>((go, to) => (ask ? ask(go, to) : go()))
  const isAsking = !!ask
  useEffect(() => {
    if (isAsking) return RouteStore.registerLeaveGuard({ actionId, ask: (go, to) => question(go, to) })
  }, [actionId, isAsking])
}
