// @vitest-environment node
import { expect, test } from 'vitest'
import { playOlderWorker } from '#/testing/playOlderWorker'

const worker = playOlderWorker()
const MIA = 11

/** At a site that is 11 hours ahead of Greenwich, where no test runs. */
const at = (time: string) => `2026-12-${time}:00+11:00`
const stored = [
  [at('28T20:00'), at('29T01:00')],
  [at('29T01:00'), at('29T03:30')],
]

test.each([
  { change: 'an end', online: true, times: [stored[0]!, [at('29T01:00'), at('29T03:45')]] },
  { change: 'an end', online: false, times: [stored[0]!, [at('29T01:00'), at('29T03:45')]] },
  { change: 'the break', online: true, times: stored },
  {
    change: 'the date',
    online: true,
    times: stored.map((times) => times.map((time) => time.replace('-29T', '-30T').replace('-28T', '-29T'))),
  },
])('an edit of $change elsewhere leaves the rest at its moment (online: $online)', async (edit) => {
  const app = await worker.open()
  const { getTimesheetUpdate } = await import('./timesheetUpdate')
  const { toPayload, valuesOf } = await import('../form/timesheetValues')
  const { timesheets, activities } = worker.platform.world.of('ridgeline')
  const activityId = activities.find(({ isSystem }) => !isSystem)!.id
  const { id } = timesheets.add({
    ...timesheets.find(({ userId }) => userId === MIA)!,
    id: undefined,
    date: '2026-12-28',
    isApproved: false,
    isProcessed: false,
    completedAt: null,
    allocationId: null,
    siteDiaryId: null,
    entries: stored.map(([startAt, endAt], place) => ({
      id: place,
      activityId,
      startAt,
      endAt,
      minutes: null,
    })),
  } as never)
  const timesheet = (await app.getTimesheet(id))!
  const values = valuesOf(timesheet)
  expect(values.activities[0]).toMatchObject({ start_time: '20:00', end_time: '01:00' })
  const changed = {
    'an end': { activities: values.activities.with(1, { ...values.activities[1]!, end_time: '03:45' }) },
    'the break': { breakTime: '45' },
    'the date': { date: '2026-12-29' },
  }[edit.change]
  if (!edit.online) app.goOffline()
  await app.updateTimesheets(getTimesheetUpdate(toPayload({ ...values, ...changed }), timesheet))
  app.goOnline()
  await app.settled()
  const { entries } = timesheets.need(id)
  expect(entries.flatMap(({ startAt, endAt }) => (startAt ? [[startAt, endAt]] : []))).toEqual(edit.times)
})
