import { readJwtPayload } from './jwt'
import { tryOrDefault } from './tryOrDefault'

/** Seconds that a token may be on its way. One that seems older shows a clock that is ahead. */
const LONGEST_WAY = 60

/** By how many milliseconds the servers' clock is ahead of the device's. */
let ahead = 0
/** By how much that may be too late: nobody knows how long a token was on its way. */
let excess = 0

/** One moment on both clocks of the device: the one that is set, and the one that only counts on. */
interface Moment {
  clock: number
  counter: number
  /** The device may have slept since, and the counter with it. */
  isHidden: boolean
}
/** The latest one, as soon as the servers' time is known. */
let last: Moment | undefined

const now = (): Moment => ({
  clock: Date.now(),
  counter: performance.now(),
  isHidden: globalThis.document?.visibilityState === 'hidden',
})

/** A clock that is kept right moves by less. */
const JUMP_MS = 2000

/** People set a clock to the minute. */
const MINUTE = 60_000

/**
 * What the difference is after the clock has jumped. While the page was hidden the phone may have slept, which looks like a
 * jump forward: nobody knows for how long.
 */
function differenceAfter(jump: number, wasHidden: boolean): number {
  const rest = ahead - jump
  if (!wasHidden) return rest
  // Put back by nearly as much as it was ahead, it is right by now; the rest was sleep.
  if (jump < 0) return ahead < jump ? 0 : rest
  const isPutRight = Math.abs(rest) < Math.min(MINUTE, Math.abs(ahead) / 10)
  return isPutRight ? rest : ahead
}

/** Phones put their clocks right in the middle of a shift. The servers' time goes on all the same. */
function followClock(): void {
  if (!last) return
  const moment = now()
  const jump = moment.clock - last.clock - (moment.counter - last.counter)
  if (Math.abs(jump) > JUMP_MS) ahead = differenceAfter(jump, last.isHidden)
  note(moment)
}
globalThis.document?.addEventListener('visibilitychange', followClock)

/** A hidden page's timers run about once in this time, as long as the phone is awake. */
const LOOK_MS = MINUTE
let nextLook: ReturnType<typeof setTimeout> | undefined

/**
 * A wrong clock is watched in the background as well: only in one stretch can't anybody tell a clock that is put right from a
 * sleep.
 */
function note(moment: Moment): void {
  last = moment
  clearTimeout(nextLook)
  if (moment.isHidden && Math.abs(ahead) > JUMP_MS) nextLook = setTimeout(followClock, LOOK_MS)
}

function learn(milliseconds: number): void {
  ahead = milliseconds
  note(now())
}

/** A phone's clock may be hours off. A token that a server has made just now tells by how much. */
export function learnServerTime(freshToken: string): void {
  const { iat } = tryOrDefault(() => readJwtPayload<{ iat?: unknown }>(freshToken)) ?? {}
  if (typeof iat !== 'number') return
  const known = serverNow() / 1000
  if (iat > known || iat < known - LONGEST_WAY) learn(iat * 1000 - Date.now())
  excess = Math.max(0, serverNow() - iat * 1000)
}

/**
 * An answer tells its server's time to the second, where the page may read it. What is known stays as long as it fits;
 * `duration`: how long the answer has taken.
 */
export function learnServerDate(header: string | null, duration: number): void {
  const second = Date.parse(header ?? '')
  if (Number.isNaN(second)) return
  followClock()
  const least = second - Date.now()
  learn(Math.min(Math.max(ahead, least), least + 1000 + duration))
  excess = 1000 + duration
}

/** For questions about what has changed since: with a later time than the server's the answer would lack something. */
export const earliestServerTime = (): number => serverNow() - excess

/** What time it is for those who made the tokens; `Date.now()` of a right clock. */
export function serverNow(): number {
  followClock()
  return Date.now() + ahead
}
