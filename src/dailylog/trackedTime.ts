import { DateTime } from 'luxon'

/** The device's time now with its offset, and its zone's name. In whole seconds, so that all entries touch. */
export function trackedTime(): [now: string, zoneName: string] {
  const now = DateTime.now().startOf('second')
  return [now.toISO({ suppressMilliseconds: true }), now.zoneName]
}
