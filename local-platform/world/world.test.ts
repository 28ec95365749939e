// @vitest-environment node
import { DateTime } from 'luxon'
import { afterEach, expect, test, vi } from 'vitest'
import { People } from '../people'
import { isBreak, payableHours } from './hours'
import { World } from './index'
import { dayOf, instant } from './times'
import type { TimesheetEntry } from './types'

// Puts the real clock back, so the date frozen by one test does not leak into the next.
afterEach(() => {
  vi.useRealTimers()
})

const ZONE = 'Australia/Brisbane'

test.each([0, 1, 5, 7, 8, 14, 15, 20, 23])('at %i:40 there is a shift to check in to', (hour) => {
  // Only `Date` is faked, so timers and promises keep running as usual. The clock has to be set
  // before the `World` is made, as its shifts are expected to lie around the current time.
  vi.useFakeTimers({ toFake: ['Date'] })
  const now = DateTime.fromObject({ year: 2026, month: 3, day: 4, hour, minute: 40 }, { zone: ZONE })
  vi.setSystemTime(now.toMillis())
  const work = new World(new People(), ZONE).of('ridgeline')
  const shifts = work.allocations
    .where(({ userId, status, checkIn }) => userId === 11 && status === 'confirmed' && !checkIn)
    .map(({ shiftId }) => work.shifts.need(shiftId))
    .filter(({ startAt }) => dayOf(startAt) === '2026-03-04')
  expect(shifts).toHaveLength(1)
  const [{ startAt, endAt }] = shifts
  expect(instant(startAt)).toBeLessThanOrEqual(now.toMillis())
  // A shift may have ended up to three hours ago and still count. At 23:40 it must therefore have
  // ended later than 20:40, while the line below keeps its end on the same day.
  expect(now.toMillis()).toBeLessThan(instant(endAt) + 3 * 3_600_000)
  expect(dayOf(endAt)).toBe('2026-03-04')
  // Nobody has worked in the future.
  for (const { entries } of work.timesheets.all())
    for (const entry of entries)
      if (entry.endAt) expect(instant(entry.endAt)).toBeLessThanOrEqual(now.toMillis())
})

test('payable hours: breaks count once, paid ones add what lies outside the work', () => {
  const work = new World(new People(), ZONE).of('ridgeline')
  const idOf = (name: string) => work.activities.find((activity) => activity.name === name)!.id
  const [labour, pause] = [idOf('Excavation'), idOf('Break')]
  const at = (time: string) => `2026-03-04T${time}:00+10:00`
  const entry = (
    activityId: number,
    start: string | null,
    end: string | null,
    minutes: number | null = null,
  ) =>
    ({
      id: 0,
      activityId,
      startAt: start && at(start),
      endAt: end && at(end),
      minutes,
    }) satisfies TimesheetEntry
  // Borrows the first timesheet for its other fields and swaps in the entries under test.
  const hours = (...entries: TimesheetEntry[]) => payableHours(work, { ...work.timesheets.all()[0], entries })

  expect(hours(entry(labour, '07:00', '15:00'), entry(pause, '12:00', '12:30'))).toBe(7.5)
  // This break has both its times and 30 minutes, yet only one half hour comes off the 8 hours.
  expect(hours(entry(labour, '07:00', '15:00'), entry(pause, '12:00', '12:30', 30))).toBe(7.5)
  expect(hours(entry(labour, '07:00', '15:00'), entry(pause, null, null, 30))).toBe(7.5)
  // The break starts as the work ends, so nothing is taken from the 5 hours.
  expect(hours(entry(labour, '07:00', '12:00'), entry(pause, '12:00', '12:30'))).toBe(5)
  // Changes the activity in this world, so the expectations that need an unpaid break have to come
  // before it.
  work.activities.change(pause, { isPayable: true })
  // Of the 45 paid minutes, 11:45 to 12:00 already lies inside the work. The other 30 are added: 5
  // + 0.5.
  expect(hours(entry(labour, '07:00', '12:00'), entry(pause, '11:45', '12:30'))).toBe(5.5)
  expect(isBreak(work, entry(labour, null, null, 10))).toBe(true)
})
