/*
 * Checks how paid hours, break minutes and the span of a timesheet come out of hand-made entries
 * on a single day. Small builders make work, timed breaks and breaks known by their minutes alone;
 * a table runs each case through both totals, and the span has its own test.
 */
import { expect, it } from 'vitest'
import { breakMinutes, type Entry, payableHours, span } from './timesheetTotals'

/**
 * Seconds are filled in, so that the result can also be compared as text with what `span` returns.
 */
const at = (time: string | null) => time && `2024-05-01T${time.length === 5 ? `${time}:00` : time}`
const work = (startAt: string, endAt: string, isPayable = true): Entry => ({
  isBreak: false,
  startAt: at(startAt),
  endAt: at(endAt),
  minutes: null,
  isPayable,
})
const pause = (startAt: string, endAt: string, more: Partial<Entry> = {}): Entry => ({
  ...work(startAt, endAt, false),
  isBreak: true,
  ...more,
})
const untimed = (minutes: number): Entry => ({ ...pause('', ''), startAt: null, endAt: null, minutes })

// Unpaid breaks take off only what they share with paid work: 8 hours less 12:00 to 12:30 leaves
// 7.5. Without times the full minutes go, even below zero: 0.25 - 0.5 = -0.25.
it.each<[string, Entry[], hours: number, minutes: number]>([
  ['an unpaid break', [work('07:00', '15:00'), pause('12:00', '12:30')], 7.5, 30],
  ['a paid break', [work('07:00', '15:00'), pause('12:00', '12:30', { isPayable: true })], 8, 30],
  [
    'a paid break beside the work',
    [work('07:00', '12:00'), pause('12:00', '12:30', { isPayable: true })],
    5.5,
    30,
  ],
  ['a break of a length that no fraction tells', [pause('12:00', '12:31')], 0, 31],
  ['a break known by its minutes', [work('07:00', '15:00'), untimed(30)], 7.5, 30],
  [
    'a break with times and minutes',
    [work('07:00', '15:00'), pause('12:00', '12:30', { minutes: 30 })],
    7.5,
    30,
  ],
  ['seconds', [work('07:00:59', '08:00:10')], 1, 0],
  ['unpaid work', [work('07:00', '09:00'), work('09:00', '10:00', false)], 2, 0],
  ['a running entry', [work('07:00', '09:00'), work('09:00', '09:00')], 2, 0],
  ['more break than work', [work('07:00', '07:15'), untimed(30)], -0.25, 30],
  ['nothing', [], 0, 0],
])('counts %s', (_what, entries, hours, minutes) => {
  // Hours are fractions and may be off by rounding; minutes must match exactly, as with 31.
  expect(payableHours(entries)).toBeCloseTo(hours)
  expect(breakMinutes(entries)).toBe(minutes)
})

it('spans from the earliest start to the latest end, to the minute', () => {
  const entries = [untimed(30), work('08:00:40', '12:00'), work('12:00', '16:30:59')]
  expect(span(entries)).toEqual({ startAt: at('08:00'), endAt: at('16:30') })
  expect(span([untimed(30)])).toEqual({ startAt: null, endAt: null })
})
