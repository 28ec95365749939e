/*
 * Puts the shared dates on a day in the past, ends the session and expects them back at today,
 * with the fetched range empty.
 */
import { DateTime } from 'luxon'
import { expect, test } from 'vitest'
import { clearSessionData } from '#/util/sessionEnd'
import { lastFetchedDailyLogRange, selectedDailyLogDate } from '#/data/dashboard/dailyLogRange'
import { selectedDateVar } from '#/state/selectedDate'

test('whoever signs in next begins with today', () => {
  selectedDateVar(DateTime.fromISO('2024-05-07'))
  selectedDailyLogDate('2024-05-07')
  lastFetchedDailyLogRange({ startAt: '2024-05-01' })
  clearSessionData()
  // Worked out afresh, as the reset dates must follow the clock.
  const today = DateTime.now().toISODate()
  expect([selectedDateVar().toISODate(), selectedDailyLogDate()]).toEqual([today, today])
  expect(lastFetchedDailyLogRange()).toEqual({})
})
