import { DateTime } from 'luxon'
import { serverNow } from '#/util/serverTime'

/** Check-in is open from this long before a shift until this long after it. */
const WINDOW = { hours: 3 }

type Time = string | null | undefined

const now = () => DateTime.fromMillis(serverNow())

/** Shifts of the daily log have no offset: they are read as the device's time. */
export function isTooEarlyToCheckIn(startAt: Time): boolean {
  if (startAt) return now() < DateTime.fromISO(startAt).minus(WINDOW)
  console.warn("startAt couldn't be found for this allocation!")
  return true
}

export function isCheckInStillOpen(endAt: Time): boolean {
  if (endAt) return now() < DateTime.fromISO(endAt).plus(WINDOW)
  console.warn("endAt couldn't be found for this allocation!")
  return false
}
