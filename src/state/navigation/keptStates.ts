import { currentId } from '#/offline/adoptedIds'
import { sessionVar } from '#/util/sessionVar'
import { RouteStore } from './RouteStore'

const states = sessionVar(() => new Map<string, object>())

/** A record that was made on the device may have got its id from the server since its page was left. */
const nameOfNow = (key: string) => key.split('/').map(currentId).join('/')
const find = (key: string) => [...states().keys()].find((other) => nameOfNow(other) === nameOfNow(key)) ?? key

/** What a screen of this name was left with. */
export const keptState = (key: string): object | undefined => states().get(find(key))

/** Of a screen that goes: its state waits for the user to come back, unless the way back led out of it. */
export function keepState(key: string, state: object): void {
  const wentBack = RouteStore.lastAction === 'pop' || RouteStore.lastAction === 'pop-modal'
  if (wentBack && RouteStore.historyInstance.action !== 'REPLACE') forgetState(key)
  else states().set(find(key), state)
}

/** What comes after the screen has gone, such as a photo that was still being read. */
export function amendState<State extends object>(key: string, change: (state: State) => State): void {
  const state = keptState(key)
  if (state) states().set(find(key), change(state as State))
}

/** Whoever opens the screen anew begins afresh. */
export const forgetState = (key: string): boolean => states().delete(find(key))
