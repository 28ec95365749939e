import { sessionVar } from '#/util/sessionVar'
import { RouteStore } from './RouteStore'

const states = sessionVar(() => new Map<string, object>())

/** What a screen of this name was left with. */
export const keptState = (key: string): object | undefined => states().get(key)

/** Of a screen that goes: its state waits for the user to come back, unless the way back led out of it. */
export function keepState(key: string, state: object): void {
  const wentBack = RouteStore.lastAction === 'pop' || RouteStore.lastAction === 'pop-modal'
  if (wentBack && RouteStore.historyInstance.action !== 'REPLACE') states().delete(key)
  else states().set(key, state)
}

/** Whoever opens the screen anew begins afresh. */
export const forgetState = (key: string): boolean => states().delete(key)
