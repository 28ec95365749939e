/*
 * Checks the messages for an entry that is being edited against a Monday that starts at 07:00 on 6
 * May 2024. The table runs the limits of 24 and 48 hours through a mocked feature flag, with cases
 * on both sides of the border. A second test covers the additional check that a caller can pass
 * in.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { FeatureFlags } from '#/state/flags/featureFlags'
import type { TimesheetEntry } from '../record/entries'
import { validateTimesheetEntry } from './validateTimesheetEntry'

afterEach(() => vi.restoreAllMocks())

/** "06T07:00" is a time of May 2024. */
const entry = (start: string | null, end: string | null) =>
  ({
    __typename: 'Labour',
    startAt: start && `2024-05-${start}:00`,
    endAt: end && `2024-05-${end}:00`,
  }) as TimesheetEntry
/**
 * Has no start, and stands first in the list, so the first start of the day must be found past it.
 */
const untimedBreak = { __typename: 'Break', startAt: null, endAt: null, minutes: 30 } as TimesheetEntry
const monday = [untimedBreak, entry('06T07:00', '06T15:00')]

const tooLong = /more than (\d+) hours/

// With 48 hours the border is 8 May at 07:00: an end at that very minute passes, 07:05 does not.
// With 24 hours it is 7 May at 07:00.
it.each<[string, TimesheetEntry, boolean, string | RegExp]>([
  ['nothing to check yet', entry(null, null), false, ''],
  ['no end', entry('06T07:00', null), false, 'Must be a number'],
  ['no length', entry('06T07:00', '06T07:00'), false, 'Must be greater than 0 minutes'],
  ['an end before the start', entry('06T07:00', '06T06:00'), false, 'Must be greater than 0 minutes'],
  ['two days after the first start', entry('08T06:00', '08T07:00'), false, ''],
  ['later than that', entry('08T06:00', '08T07:05'), false, tooLong],
  ['a day after the first start, where that is the limit', entry('07T06:00', '07T07:05'), true, tooLong],
])('says what is wrong with an entry: %s', (_what, edited, isDayTheLimit, expected) => {
  vi.spyOn(FeatureFlags.timesheet_maximum_duration_24_hours, 'isEnabled').mockReturnValue(isDayTheLimit)
  const message = validateTimesheetEntry(edited, monday)
  if (typeof expected === 'string') return expect(message).toBe(expected)
  // The captured number shows that the message names the limit in force.
  expect(expected.exec(message)?.[1]).toBe(isDayTheLimit ? '24' : '48')
})

it('asks further only about an entry that is right in itself', () => {
  const further = vi.fn(() => 'Overlaps')
  expect(validateTimesheetEntry(entry('06T07:00', '06T08:00'), monday, further)).toBe('Overlaps')
  validateTimesheetEntry(entry('06T07:00', '06T07:00'), monday, further)
  // Only the first entry got that far; the second has no length and was answered before.
  expect(further).toHaveBeenCalledTimes(1)
})
