import { DateTime } from 'luxon'
import { serverNow } from '#/util/serverTime'

/**
 * The time now with the device's offset, and its zone's name. By the servers' clock, as far as it is known: the device's
 * may be put right during the shift. In whole seconds, so that all entries touch.
 */
export function trackedTime(): [now: string, zoneName: string] {
  const now = DateTime.fromMillis(serverNow()).startOf('second')
  return [now.toISO({ suppressMilliseconds: true })!, now.zoneName!]
}
