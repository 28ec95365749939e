import { DateTime } from 'luxon'
import { weekdays, type Weekday } from '#/util/weekdays'

interface RangeDay {
  id: Weekday
  checked: boolean
  /** Outside the range: nothing checks or unchecks it. */
  disabled: boolean
  /** YYYY-MM-DD */
  date: string
}

/** Monday to Sunday. */
export type Week = readonly RangeDay[]
export type Weeks = readonly Week[]

/** On or off in every week where the weekday is offered; null where it never is. */
type RepeatedDays = Readonly<Record<Weekday, boolean | null>>

interface DateSpan {
  startDate?: string | null
  endDate?: string | null
}

/** The day that is written in the text, wherever the device is. */
const dayOf = (iso: string) => DateTime.fromISO(iso.slice(0, 10), { zone: 'utc' })

export const hasAtLeastOneDaySelected = (weeks: Weeks): boolean => weeks.flat().some(({ checked }) => checked)

export const hasAtLeastOneDayUnSelected = (weeks: Weeks): boolean =>
  weeks.flat().some(({ checked, disabled }) => !checked && !disabled)

export function getRepeatedDays(weeks: Weeks): RepeatedDays {
  const repeated = (weekday: Weekday) => {
    const days = weeks.flat().filter(({ id }) => id === weekday)
    return days.every(({ disabled }) => disabled) ? null : days.every((day) => day.checked || day.disabled)
  }
  return Object.fromEntries(weekdays.map((weekday) => [weekday, repeated(weekday)])) as RepeatedDays
}

export const getSelectedDates = (weeks: Weeks): string[] =>
  weeks
    .flat()
    .filter(({ checked }) => checked)
    .map(({ date }) => date)

interface Building {
  startDate: string
  endDate: string
  selectedDates: readonly string[]
  repeatedDays: RepeatedDays
}

/** The calendar weeks from the first day to the last. */
function buildWeeks({ startDate, endDate, selectedDates, repeatedDays }: Building): Week[] {
  const [first, last] = [dayOf(startDate), dayOf(endDate)]
  const monday = first.startOf('week')
  const count = Math.ceil((last.diff(monday, 'days').days + 1) / weekdays.length)
  return Array.from({ length: Math.max(count, 0) }, (_, week) =>
    weekdays.map((id, place) => {
      const day = monday.plus({ weeks: week, days: place })
      const date = day.toISODate()!
      const disabled = day < first || day > last
      return {
        id,
        date,
        disabled,
        checked: !disabled && (selectedDates.includes(date) || !!repeatedDays[id]),
      }
    }),
  )
}

/** What was chosen in the weeks before is carried into those of the range. */
export function weeksForRange({ startDate, endDate }: DateSpan, previous: Weeks = []): Week[] {
  if (!startDate || !endDate) return []
  const [selectedDates, repeatedDays] = [getSelectedDates(previous), getRepeatedDays(previous)]
  return buildWeeks({ startDate, endDate, selectedDates, repeatedDays })
}

/** A range of one day is valid, and so is one that lacks an end. */
export function isDateRangeValid(
  maxRangeDays: number | undefined,
  start?: string | null,
  end?: string | null,
) {
  if (!start || !end) return true
  const days = DateTime.fromISO(end, { setZone: true }).diff(
    DateTime.fromISO(start, { setZone: true }),
    'days',
  ).days
  return days >= 0 && (!maxRangeDays || days <= maxRangeDays)
}

const setDays = (weeks: Weeks, change: (day: RangeDay, week: number) => boolean): Week[] =>
  weeks.map((days, week) => days.map((day) => (day.disabled ? day : { ...day, checked: change(day, week) })))

export const toggleAll = (weeks: Weeks): Week[] => {
  const checked = hasAtLeastOneDayUnSelected(weeks)
  return setDays(weeks, () => checked)
}

export const toggleWeek = (weeks: Weeks, index: number): Week[] => {
  const checked = hasAtLeastOneDayUnSelected(weeks.slice(index, index + 1))
  return setDays(weeks, (day, week) => (week === index ? checked : day.checked))
}

export const toggleDay = (weeks: Weeks, index: number, id: Weekday): Week[] =>
  setDays(weeks, (day, week) => (week === index && day.id === id) !== day.checked)

interface RepeatedDay {
  dayName: Weekday
  checked: boolean
  weeks: Weeks
}

export const setRepeatDay = ({ dayName, checked, weeks }: RepeatedDay): Week[] =>
  setDays(weeks, (day) => (day.id === dayName ? checked : day.checked))
