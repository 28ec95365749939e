/*
 * Fills the gaps of a shift with defaults and derives its total minutes from the bounds and the
 * break.
 */
import { Map as PersistentMap } from 'immutable'
import type { SpanValue } from './Span'
import { type Bounds, calculateDifference } from './spanCalculation'

export const emptyShift: SpanValue = PersistentMap({
  value1: null,
  value2: null,
  break_time: 0,
  total_time: 0,
})

const inMinutes = { rounding: 'round', decimal_places: 2, units: 'minutes' } as const

/** The minutes worked follow from the start, the end and the break. */
export function withTotal(shift: SpanValue): SpanValue {
  const whole = emptyShift.merge(shift)
  const minutes = calculateDifference(whole.toObject() as Bounds, inMinutes, 'datetimespan') ?? 0
  // From 08:00 to 16:30 with a break of 30 gives 510 - 30 = 480; a longer break than shift gives
  // 0.
  return whole.set('total_time', Math.max(minutes - Number(whole.get('break_time')), 0))
}
