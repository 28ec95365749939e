/*
 * Checks when a push is refused and with which reason: no shift today, a locked status or too many
 * days left. All dates are built from the current day, so the cases don't age.
 */
import { DateTime } from 'luxon'
import { expect, test } from 'vitest'
import type { OrderStatusName } from '#/data/dashboard/documents'
import { pushRefusal } from './pushRefusal'

const inDays = (days: number) => DateTime.now().startOf('day').plus({ days })
/**
 * The end is at 17:00, so an order 90 days out has about 90.7 days left. Rounded down that is 90,
 * which still passes; 91 is the first to be refused.
 */
const order = (name: OrderStatusName, days: number | null) => ({
  status: { __typename: 'OrderStatus' as const, id: name, name },
  endAt: days === null ? null : inDays(days).plus({ hours: 17 }).toISO(),
})
/** A shift's time as the cache gives it. */
const shift = (days: number) => ({ startAt: `${inDays(days).toISODate()}T07:00:00` })

// The last row would fail on two counts, and shows that missing work today is told before the
// locked status.
test.each([
  ['in the middle of its time', order('IN_PROGRESS', 5), [shift(0)], null],
  ['without an end', order('NEW', null), [shift(0)], null],
  ['over', order('NEW', -3), [shift(0)], null],
  ['90 days before its end', order('NEW', 90), [shift(0)], null],
  ['91 days before its end', order('NEW', 91), [shift(0)], /over 90 days/],
  ['confirmed', order('CONFIRMED', 5), [shift(0)], /is CONFIRMED/],
  [
    'confirmed, without work today',
    order('CONFIRMED', 5),
    [shift(-1), shift(1)],
    'There are no shifts today',
  ],
])('an order %s', (_what, given, shifts, refusal) => {
  const reason = pushRefusal(given, shifts)
  if (refusal instanceof RegExp) expect(reason).toMatch(refusal)
  else expect(reason).toBe(refusal)
})
