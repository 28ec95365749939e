import { DateTime } from 'luxon'
import type { OrderShiftFragment, ShiftsOrderFragment } from '#/data/dashboard/documents'
import { t } from '#/foundation/texts/translator'
import { isoDatePart } from '#/util/dates'

const locked: readonly unknown[] = ['CONFIRMED', 'INVOICED']
const longestRemainder = 90

/** Whole days from the start of today to the order's end. */
function makeRemainingDays(endAt: string | null): number {
  if (!endAt) return 0
  const today = DateTime.now().startOf('day')
  return Math.floor(DateTime.fromISO(endAt).diff(today, 'days').days)
}

/** Why today's shifts can't be pushed to tomorrow; null when they can. */
export function pushRefusal(
  { status, endAt }: Pick<ShiftsOrderFragment, 'status' | 'endAt'>,
  shifts: readonly Pick<OrderShiftFragment, 'startAt'>[],
): string | null {
  const today = DateTime.now().toISODate()
  const name = status?.name
  const text = (reason: string) => t(`orderShifts.pushOrderDialog.${reason}.message`, name ?? '')
  if (!shifts.some(({ startAt }) => isoDatePart(startAt) === today)) return text('noShiftsToday')
  if (locked.includes(name)) return text('lockedOrder')
  return makeRemainingDays(endAt) > longestRemainder ? text('orderRemainderDurationTooLong') : null
}
