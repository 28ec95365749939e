import { serverNow } from '#/util/serverTime'

/** A token is renewed this long before its end. */
export const REFRESH_MARGIN = 300_000
const SHORTEST_WAIT = 30_000
/** Timers count in 32 bits. */
const LONGEST_WAIT = 2 ** 31 - 1

let timer: ReturnType<typeof setTimeout> | undefined

/** The one timer of the service token; a token without an end needs none. */
export function armTokenRefresh(end: number | undefined, refresh: () => unknown): void {
  cancelTokenRefresh()
  if (end === undefined) return
  const wait = end - REFRESH_MARGIN - serverNow()
  timer = setTimeout(refresh, Math.min(Math.max(wait, SHORTEST_WAIT), LONGEST_WAIT))
}

export function cancelTokenRefresh(): void {
  clearTimeout(timer)
}
