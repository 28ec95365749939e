/*
 * Works out how far apart two bounds are and writes the result as text. calculateDifference
 * subtracts, converts dates and times from milliseconds into the template's unit, then rounds;
 * formatDifference takes that number with the same format. Null stands for "no difference" along
 * the whole path, whereas an unknown unit or rounding throws.
 */
import { DateTime } from 'luxon'
import type { CalculationFormat, FieldType } from '../FieldMetadata'

const MS_IN_SECONDS = 1000
const MS_IN_MIN = 60 * MS_IN_SECONDS
const MS_IN_HOUR = 60 * MS_IN_MIN
const MS_IN_DAY = 24 * MS_IN_HOUR
const MS_IN_WEEK = 7 * MS_IN_DAY
const DEFAULT_DATE_UNITS = 'hours'

const unitTable: Record<string, number> = {
  seconds: MS_IN_SECONDS,
  minutes: MS_IN_MIN,
  hours: MS_IN_HOUR,
  days: MS_IN_DAY,
  weeks: MS_IN_WEEK,
}

export interface Bounds {
  value1?: unknown
  value2?: unknown
}

const isNumberSpan = (type: FieldType) => type === 'numberspan'
/**
 * Zero counts as given, so a number span from 0 to 0 has the difference 0 and not null.
 */
const isGiven = (bound: unknown) => bound !== undefined && bound !== null && bound !== ''

/** The instant of a date, a local date-time or a time of today. */
export const toInstant = (bound: unknown) => DateTime.fromISO(String(bound))

function convertMilliseconds(milliseconds: number, units = DEFAULT_DATE_UNITS): number {
  const unit = unitTable[units]
  if (!unit) throw new Error('Tried to convert date span to unsupported unit')
  return milliseconds / unit
}

const roundings: Record<string, (number: number) => number> = {
  floor: Math.floor,
  ceiling: Math.ceil,
  round: Math.round,
}

function roundDifference({ rounding, decimal_places = 0 }: CalculationFormat, number: number): number {
  const round = roundings[rounding]
  if (!round) throw new Error('Unidentified rounding provided')
  // With one decimal place 7.25 becomes 72.5, is floored to 72 and comes back as 7.2.
  const scale = 10 ** decimal_places
  // 4.1 less 4 is 0.1, whatever the processor says.
  return round(Number((number * scale).toFixed(6))) / scale
}

export const getUnits = (type: FieldType, units?: string): string | undefined =>
  units || (isNumberSpan(type) ? undefined : DEFAULT_DATE_UNITS)

/** "8.50 hours" */
export function formatDifference(
  value: number | null,
  type: FieldType,
  { decimal_places = 0, units }: CalculationFormat,
): string | null {
  if (value === null) return null
  // A number span without units joins to "7.2 " with a space at the end, which trim takes off.
  return [value.toFixed(decimal_places), getUnits(type, units)].join(' ').trim()
}

/** From the first bound to the second one; null while one is missing or can't be read. */
export function calculateDifference(
  { value1, value2 }: Bounds,
  format: CalculationFormat,
  type: FieldType,
): number | null {
  if (!isGiven(value1) || !isGiven(value2)) return null
  // Number spans are never converted: their units are only a label, so 'm' is fine here but would
  // throw for dates.
  const difference = isNumberSpan(type)
    ? Number(value2) - Number(value1)
    : convertMilliseconds(toInstant(value2).toMillis() - toInstant(value1).toMillis(), format.units)
  // A bound that can't be read makes the subtraction NaN, which must not reach the rounding or the
  // text.
  return Number.isNaN(difference) ? null : roundDifference(format, difference)
}
