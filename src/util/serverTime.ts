import { readJwtPayload } from './jwt'
import { tryOrDefault } from './tryOrDefault'

/** Seconds that a token must have before it when it arrives; with less the clock is to blame. */
const LEAST_LIFE = 600

let ahead = 0

/** A phone's clock may be hours off. A token that a server has made just now tells by how much. */
export function learnServerTime(freshToken: string): void {
  const { iat, exp } = tryOrDefault(() => readJwtPayload<{ iat?: unknown; exp?: unknown }>(freshToken)) ?? {}
  if (typeof iat !== 'number' || typeof exp !== 'number') return
  const now = Date.now() / 1000
  ahead = iat > now || exp < now + LEAST_LIFE ? (iat - now) * 1000 : 0
}

/** What time it is for those who made the tokens; `Date.now()` of a right clock. */
export const serverNow = (): number => Date.now() + ahead
