import { appTheme } from '#/foundation/theme'
import { isoDatePart } from '#/util/dates'

const { mantis, lightningYellow, portlandOrange } = appTheme.palette.brand

const colours = new Map([
  ['confirmed', mantis.main],
  ['pending', lightningYellow.main],
  ['declined', portlandOrange.dark],
])

/** By "YYYY-MM-DD"; each colour once, in the order in which it came. */
export function getStatusColoursByDay(
  allocations: readonly { date: string; status: { name: string } }[],
): Record<string, string[]> {
  const days: Record<string, string[]> = {}
  for (const { date, status } of allocations) {
    const colour = colours.get(status.name)
    const day = (days[isoDatePart(date)] ??= [])
    if (colour && !day.includes(colour)) day.push(colour)
  }
  return days
}
