// @vitest-environment node
import { expect, test } from 'vitest'
import { playOlderWorker } from '#/testing/playOlderWorker'

const worker = playOlderWorker()
const MIA = 11

/** At a site that is 11 hours ahead of Greenwich, where no test runs. */
const at = (time: string) => `2026-12-${time}:00+11:00`
/**
 * One night in two entries: the first runs over midnight, the second lies wholly on the 29th,
 * though the timesheet's date is the 28th.
 */
const stored = [
  [at('28T20:00'), at('29T01:00')],
  [at('29T01:00'), at('29T03:30')],
]
/** Some hours later the clocks were set forward, or the worker was across the border. */
const afterChange = [stored[0]!, [at('29T01:00'), '2026-12-29T04:30:00+12:00']]

// In the row with `afterChange`, 04:30 at +12:00 is the same moment as 03:30 at +11:00, so the
// expected times are those of `stored`. For the date, the 29th is replaced before the 28th; the
// other way round, times of the 28th would move on by two days.
test.each([
  { change: 'an end', online: true, times: [stored[0]!, [at('29T01:00'), at('29T03:45')]] },
  { change: 'an end', online: false, times: [stored[0]!, [at('29T01:00'), at('29T03:45')]] },
  { change: 'the break', online: true, times: stored },
  { change: 'the break', online: true, before: afterChange, times: stored },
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
  // Copies a timesheet of the worker's but clears approval, processing, completion and the links
  // to an allocation and a diary, so that only the edit in question is at work.
  const { id } = timesheets.add({
    ...timesheets.find(({ userId }) => userId === MIA)!,
    id: undefined,
    date: '2026-12-28',
    isApproved: false,
    isProcessed: false,
    completedAt: null,
    allocationId: null,
    siteDiaryId: null,
    entries: (edit.before ?? stored).map(([startAt, endAt], place) => ({
      id: place,
      activityId,
      startAt,
      endAt,
      minutes: null,
    })),
  } as never)
  const timesheet = (await app.getTimesheet(id))!
  const values = valuesOf(timesheet)
  // The form holds bare clock times, without day or offset. Both must be found again when the
  // update is made, which is what the cases below try.
  expect(values.activities[0]).toMatchObject({ start_time: '20:00', end_time: '01:00' })
  // Each edit touches one field of the form. The entry's end moves by 15 minutes, from 03:30 to
  // 03:45.
  const changed = {
    'an end': { activities: values.activities.with(1, { ...values.activities[1]!, end_time: '03:45' }) },
    'the break': { breakTime: '45' },
    'the date': { date: '2026-12-29' },
  }[edit.change]
  if (!edit.online) app.goOffline()
  // The update is built from the timesheet as it was loaded. Offline it has to wait, and reaches
  // the server once the app is online again and has settled.
  await app.updateTimesheets(getTimesheetUpdate(toPayload({ ...values, ...changed }), timesheet))
  app.goOnline()
  await app.settled()
  const { entries } = timesheets.need(id)
  // Entries without a start, such as a break of so many minutes, are left out: only the timed ones
  // are compared. The comparison is of text, so the offset must be right as well as the moment.
  expect(entries.flatMap(({ startAt, endAt }) => (startAt ? [[startAt, endAt]] : []))).toEqual(edit.times)
})

test.each([true, false])(
  'a new timesheet lies in its shift at night, elsewhere (online: %s)',
  async (online) => {
    const app = await worker.open()
    const { toPayload } = await import('../form/timesheetValues')
    const { shiftTimesheet } = await import('#/allocations/timesheets/shiftTimesheet')
    const { timesheets, allocations, shifts } = worker.work
    // Takes a confirmed allocation without check-in and without a timesheet, so that the one found
    // by `allocationId` at the end can only be the new one.
    const { id, shiftId } = allocations.find(
      ({ userId, checkIn, status, id: allocationId }) =>
        userId === MIA &&
        !checkIn &&
        status === 'confirmed' &&
        !timesheets.find((timesheet) => timesheet.allocationId === allocationId),
    )!
    // The shift runs from 22:00 to 06:00. Work from 01:00 to 05:00 therefore belongs to the 29th,
    // the day after the shift begins.
    shifts.change(shiftId, { startAt: at('28T22:00'), endAt: at('29T06:00') })
    const allocation = (await app.getAllocation(id))!
    const values = (await shiftTimesheet(allocation))!
    const activities = [{ ...values.activities[0]!, start_time: '01:00', end_time: '05:00' }]
    if (!online) app.goOffline()
    const timesheet = { ...toPayload({ ...values, activities }), user: { id: MIA }, allocation: { id } }
    await app.createTimesheets([timesheet], 'draft')
    const [kept] = (await app.getOfflineList('timesheets')) ?? []
    const times = { start_time: at('29T01:00'), end_time: at('29T05:00') }
    // The times must already have their day and offset while the timesheet waits on the device,
    // not only once it is sent.
    if (!online) expect(kept!.timesheet_activities).toMatchObject([times])
    app.goOnline()
    await app.settled()
    const made = timesheets.find(({ allocationId }) => allocationId === id)!
    // Takes the first entry that has a start, passing over an untimed break.
    expect(made.entries.find(({ startAt }) => startAt)).toMatchObject({
      startAt: times.start_time,
      endAt: times.end_time,
    })
  },
)
