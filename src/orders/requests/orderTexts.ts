/*
 * Builds the two summary lines of an order from plain values, without any state. The date range
 * leaves out the first year when both ends share it, and the shift count picks one of seven
 * translations by none, one or several on either side.
 */
import { t } from '#/foundation/texts/translator'
import { formatLongDate, formatLongDateWithYear } from '#/util/dates'

/** "Tuesday, May 7 - Friday, May 10, 2024" */
export function orderDateRangeText(startAt: string | null, endAt: string | null): string {
  // An order that lacks either end gets an empty text, not half a range.
  if (!startAt || !endAt) return ''
  const [start, end] = [new Date(startAt), new Date(endAt)]
  // From Dec 30, 2024 to Jan 2, 2025 the years differ, so the start names its own year too.
  const isOneYear = start.getFullYear() === end.getFullYear()
  return `${isOneYear ? formatLongDate(start) : formatLongDateWithYear(start)} - ${formatLongDateWithYear(end)}`
}

/** "5 Shifts Scheduled for 3 Tasks" */
export function shiftCountText(roles: number, shifts: number): string {
  const text = (name: string, ...counts: number[]) => t(`orders.shifts.${name}`, ...counts)
  if (roles === 0) return text('noRoles')
  if (roles === 1) {
    if (shifts === 0) return text('noShiftsSingleRole')
    return shifts === 1 ? text('singleRoleSingleShift') : text('singleRoleMultipleShift', shifts)
  }
  if (shifts === 0) return text('noShiftsMultipleRoles', roles)
  // The order of the counts matters to the translation: shifts come first, then tasks, so 3 tasks
  // with 5 shifts pass 5, 3.
  return shifts === 1
    ? text('multipleRoleSingleShift', roles)
    : text('multipleRoleMultipleShift', shifts, roles)
}
