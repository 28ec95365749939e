import { expect, test } from 'vitest'
import { clearCrewTimesheetCache, CrewTimesheetCache } from './CrewTimesheetCache'

test('the newest timesheet of each allocation waits for the next screen', async () => {
  const write = (cache: CrewTimesheetCache, id: number, comments: string) =>
    cache.addTimesheet({ allocation: { id }, user: { id: 11 }, comments })
  const form = new CrewTimesheetCache()
  await write(form, 7, 'first')
  await write(form, 8, 'other')
  // A screen that was just opened has not read the others yet.
  await write(new CrewTimesheetCache(), 7, 'second')
  // And the one from before doesn't know of the last.
  await write(form, 9, 'last')

  const selection = new CrewTimesheetCache()
  await selection.loadCached()
  expect(selection.getAll().map(({ comments }) => comments)).toEqual(['other', 'second', 'last'])
  await clearCrewTimesheetCache([{ allocation: { id: 7 } }])
  const next = new CrewTimesheetCache()
  await next.loadCached()
  expect(next.getAll().map(({ comments }) => comments)).toEqual(['other', 'last'])
})
