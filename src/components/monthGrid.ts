import { padTwoDigits } from '#/util/dates'

export interface GridDay {
  /** Of the month. */
  date: number
  /** Belongs to the month before or after. */
  isOtherMonth: boolean
  isToday: boolean
  /** "01" to "12" */
  month: string
}

const cells = 42

/** Plain calendar arithmetic in UTC, where every day has 24 hours. */
const utcDay = (year: number, month: number, day: number) => new Date(Date.UTC(year, month - 1, day))

/**
 * Six weeks of seven days around a month ("01" to "12"); `today` is the day of the month when it is the current one.
 * The weeks begin on Monday (1) unless another weekday is given (7 is Sunday).
 */
export function monthGrid(year: number, month: string, today?: number, firstWeekday = 1): GridDay[] {
  const own = Number(month)
  const leading = (utcDay(year, own, 1).getUTCDay() - firstWeekday + 7) % 7
  return Array.from({ length: cells }, (_, cell) => {
    const day = utcDay(year, own, 1 - leading + cell)
    const isOtherMonth = day.getUTCMonth() !== own - 1
    const date = day.getUTCDate()
    return {
      date,
      isOtherMonth,
      isToday: !isOtherMonth && date === today,
      month: padTwoDigits(day.getUTCMonth() + 1),
    }
  })
}
