/*
 * Draws a six-digit code, puts it into the outbox and returns two functions that check it, sharing
 * the code, its end time and the remaining tries.
 */
import { randomInt } from 'node:crypto'
import type { Account } from '../people'
import type { Platform } from '../platform'

const LIFETIME_MS = 10 * 60 * 1000
const TRIES = 5

export interface SentCode {
  fits(code: string | null): boolean
  stillValid(): boolean
}

/** A code by e-mail, good for a few tries and minutes. */
export function sendCode(platform: Platform, { email }: Account): SentCode {
  // Padding keeps six digits: 42 becomes 000042.
  const code = String(randomInt(1_000_000)).padStart(6, '0')
  const until = Date.now() + LIFETIME_MS
  let tries = TRIES
  platform.outbox.push({ to: [email], subject: 'Your code', body: `Your code is ${code}` })
  return {
    fits: (typed) => tries-- > 0 && typed?.trim() === code,
    stillValid: () => tries > 0 && Date.now() < until,
  }
}
