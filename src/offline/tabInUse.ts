import { isNative } from '#/device/platform'
import type { Unsubscribe } from '#/device/subscription'
import { nextFrame } from '#/util/nextFrame'
import { oneByOne } from '#/util/oneByOne'

/**
 * All tabs of a browser share one storage. The one in use owns the worker's data there: it alone sends the unsent
 * changes and writes the cache. Whoever turns to another tab takes all that along, as if the app had been closed here
 * and opened there.
 */
export interface Belongings {
  /** Done when everything lies on the device, and nothing more is sent or written from here. */
  putDown(): Promise<unknown>
  /** Goes on from what lies on the device; tells whether the worker sees something else now. */
  pickUp(): Promise<boolean>
}

const NAME = 'groundtally-tab-in-use'
/** A tab that is asleep doesn't answer. */
const PATIENCE_MS = 3000

const isAlone = () => isNative() || !navigator.locks
const channel = isNative() ? undefined : new BroadcastChannel(NAME)

let belongings: Belongings | undefined
const followers = new Set<() => unknown>()
const leavers = new Set<() => Promise<unknown>>()
let isOurs = true
let letGo: (() => void) | undefined
/** What the worker does from now on belongs to whoever has the tab in use next. */
let isLeaving = false
/** On the way to this tab; tells whether the worker will see something else. */
let arriving: Promise<boolean> | undefined

/** Whether this tab may write what only one may. */
export const isTabInUse = (): boolean => isOurs

/** How often another tab has taken over. */
let departures = 0
/** Tells whether no other tab has gone on with the worker's data since this call. */
export function inUseFromNow(): () => boolean {
  const before = departures
  return () => isOurs && departures === before
}

const leaveToOther = () => {
  isOurs = false
  departures++
}

/** A tab may be left before it has arrived. */
const inTurn = oneByOne()

/** False when another tab has the lock, and we did not want to wait. */
function lock(options: LockOptions): Promise<boolean> {
  return new Promise((resolve, reject) => {
    let isHeld = false
    const held = navigator.locks.request(NAME, options, (given) => {
      isHeld = !!given
      resolve(isHeld)
      return given && new Promise<void>((end) => (letGo = end))
    })
    held.catch((error: unknown) => {
      // Taken from us while we were asleep: what we would write now is old.
      if (isHeld) leaveToOther()
      else reject(error as Error)
    })
  })
}

/** Tells whether there was another tab. */
async function takeLock(): Promise<boolean> {
  if (await lock({ ifAvailable: true })) return false
  channel?.postMessage('let go')
  await lock({ signal: AbortSignal.timeout(PATIENCE_MS) }).catch(() => lock({ steal: true }))
  return true
}

/** For the start, before anything is read. Tells whether another tab may have written until now. */
export async function openTab(): Promise<boolean> {
  if (isAlone() || letGo) return false
  // One that starts anew behind the worker's back takes nothing from the tab in which they work.
  if (document.visibilityState === 'hidden') return !(isOurs = await lock({ ifAvailable: true }))
  return inTurn(takeLock)
}

/**
 * For what is shown of the device's storage, or of the server's answers: told when the worker comes from another tab, which may
 * have changed it. Gives true when they see something else now.
 */
export function onTabChange(follow: () => unknown): Unsubscribe {
  followers.add(follow)
  return () => void followers.delete(follow)
}

/** For what is open here and edited: another tab goes on with it. Done when it lies on the device. */
export function onTabLeave(leave: () => Promise<unknown>): Unsubscribe {
  leavers.add(leave)
  return () => void leavers.delete(leave)
}

const followOtherTab = async () => {
  const changes = await Promise.allSettled([...followers].map(async (follow) => follow()))
  return changes.some((change) => change.status === 'fulfilled' && change.value === true)
}

/** Makes this tab the one in use, if it isn't. Tells whether the worker sees something else now. */
export function turnToThisTab(): Promise<boolean> {
  arriving ??= inTurn(async () => {
    if (isOurs) return false
    await takeLock()
    isOurs = true
    const isOther = await belongings?.pickUp()
    return (await followOtherTab()) || !!isOther
  })
    .then(async (isOther) => {
      // Until it is drawn, the worker taps on what was there before.
      if (isOther) await nextFrame()
      return isOther
    })
    .finally(() => (arriving = undefined))
  return arriving
}

const leaveThisTab = () =>
  inTurn(async () => {
    if (!isOurs || !letGo) return
    isLeaving = true
    await Promise.allSettled([...leavers].map((leave) => leave()))
    await belongings?.putDown().catch(console.error)
    isLeaving = false
    leaveToOther()
    letGo()
  })

/** The dialog, or else the page, on which something was tapped. */
const placeOf = (path: readonly EventTarget[]) =>
  path.find((part): part is Element => part instanceof Element && part.matches('ion-modal, .ion-page, body'))

/** What the worker reads there, but for the time that runs. */
const textOf = (place: Element | undefined) => place?.textContent?.replaceAll(/\d+:\d\d:\d\d/g, '')

/** Taps that wait for the tab to arrive. */
let heldTaps = 0
let lastTap: Promise<unknown> = Promise.resolve()

/**
 * A tap counts if it meant what is really there: "Break" may end one that was begun in another tab. Each finds drawn what
 * the one before has changed.
 */
function holdTap(event: Event): void {
  if ((isOurs && !isLeaving && !arriving && !heldTaps) || !event.isTrusted) return
  event.preventDefault()
  event.stopImmediatePropagation()
  const path = event.composedPath()
  const [target, place] = [path[0], placeOf(path)]
  const seen = textOf(place)
  const arrival = turnToThisTab()
  const tap = async () => {
    const isOther = await arrival
    if (isOther && (!place?.isConnected || textOf(place) !== seen)) return
    target?.dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true, composed: true }))
    await nextFrame()
  }
  heldTaps++
  lastTap = lastTap
    .then(tap)
    .catch(console.error)
    .finally(() => heldTaps--)
}

export function carryBetweenTabs(given: Belongings): void {
  const isFirst = !belongings
  belongings = given
  if (isAlone() || !isFirst) return
  channel?.addEventListener('message', leaveThisTab)
  const arrive = () => document.visibilityState === 'visible' && void turnToThisTab().catch(console.error)
  document.addEventListener('visibilitychange', arrive)
  window.addEventListener('focus', arrive)
  window.addEventListener('click', holdTap, { capture: true })
}
