/*
 * Turns a card's target, be it a function, a route or nothing, into one click handler, so the
 * caller can attach the result unchecked.
 */
import type { RoutePattern } from './routes'
import type { RouteValues } from './resolveRoute'
import { RouteStore } from './RouteStore'

/** Where a tap on a card leads. */
export interface RouteTarget {
  location: RoutePattern
  params?: RouteValues
  isModal?: boolean
}

export type ClickTarget = (() => void) | RouteTarget | null | undefined

export function toClickAction(target: ClickTarget): () => void {
  if (!target) return () => {}
  if (typeof target === 'function') return target
  const { location, params, isModal } = target
  // The store is called at the tap, not before.
  return () => (isModal ? RouteStore.pushModal(location, params) : RouteStore.push(location, params))
}
