// @vitest-environment node
import { DateTime } from 'luxon'
import { expect, test, vi } from 'vitest'
import type { OfflineTimesheet } from '#/data/queryapi/offline/timesheetFields'
import { eventually, playOlderWorker, samples } from '#/testing/playOlderWorker'
import type { Timesheet } from '../../../../local-platform/world'

const worker = playOlderWorker()

/**
 * A change of hours with a single activity, of which just the end varies between tests.
 */
const hoursUntil = (end_time: string) => ({
  activities: [{ activity: { id: 101 }, start_time: '08:00', end_time }],
  break_time: 0,
})
/**
 * The date and the T take up the first 11 characters, so '2024-05-06T12:00:00' gives '12:00'.
 */
const endsAt = ({ entries }: Timesheet) => entries[0]!.endAt!.slice(11, 16)
/**
 * Swaps the clock time within the end and leaves its date and seconds: 'T12:00:00' with '11:00'
 * becomes 'T11:00:00'. The start stays, and entries after the first are left out.
 */
const moved = ({ entries }: Timesheet, end: string) => ({
  entries: [{ ...entries[0]!, endAt: entries[0]!.endAt!.replace(/T..:../, `T${end}`) }],
})

// In each case 'own' is changed offline and 'theirs' on the server. 'told' must turn up in the
// refusal and in the dialog, and 'values' holds the outcome when the worker keeps their own, then
// when they take the other's.
test.each([
  {
    what: 'the comments',
    own: { comments: 'Rain from noon' },
    theirs: () => ({ comments: 'Crane stood still' }),
    told: 'Comments: Crane stood still',
    read: (one: Timesheet) => one.comments,
    values: ['Rain from noon', 'Crane stood still'],
  },
  {
    what: 'the allowances',
    own: { allowances: [{ id: 151 }] },
    theirs: () => ({ allowanceIds: [152] }),
    told: 'Allowances: ',
    read: (one: Timesheet) => one.allowanceIds,
    values: [[151], [152]],
  },
  {
    what: 'the hours',
    own: hoursUntil('13:00'),
    theirs: (one: Timesheet) => moved(one, '11:00'),
    told: '8:00 AM - 11:00 AM',
    read: endsAt,
    values: ['13:00', '11:00'],
  },
])(
  'where two have changed $what, one of them without a connection, nothing is taken back until that one decides',
  async ({ own, theirs, told, read, values }) => {
    vi.spyOn(console, 'error').mockReturnValue()
    const app = await worker.open()
    const [{ repairEdit }, { toPayload, valuesOf }, { DialogStore }] = await Promise.all([
      import('./repairEdit'),
      import('../form/timesheetValues'),
      import('#/state/stores/DialogStore'),
    ])
    const { timesheets } = worker.work
    const day = { submitted_date: DateTime.now().toISODate() }

    // Each decision gets a timesheet of its own, since the first one settles the conflict for
    // good.
    for (const whose of ['mine', 'theirs'] as const) {
      await app.createTimesheets([{ ...samples.timesheet(), ...day }], whose)
      const { id } = timesheets.all().at(-1)!
      await app.refreshLists()
      app.goOffline()
      // The location is changed on one side only, so it has to arrive whichever way the worker
      // decides.
      await app.updateTimesheets({ id, ...own, location: 'North gate' })
      // Written straight to the server's data while the app is offline, so the app learns of it
      // only when its own change is sent. The result is kept to compare with after the retry.
      const kept = timesheets.change(id, theirs(timesheets.need(id)))
      app.goOnline()
      await eventually(() => expect(app.failed()).toHaveLength(1))
      const failed = app.failed()[0]!.getSnapshot().context
      expect(failed.errorMessages).toEqual([expect.stringContaining(told)])
      // As at each return of the connection.
      app.failed()[0]!.send({ type: 'RETRY' })
      await eventually(() => expect(app.failed()).toHaveLength(1))
      // A retry is no decision: the other person's version must still be there, field for field.
      expect(timesheets.need(id)).toEqual(kept)

      const record = failed.failedPayload as OfflineTimesheet
      // The refused values make a round trip through the form's conversions, as if the worker had
      // saved without altering them. The promise is not awaited yet, because it waits for the
      // dialog that is answered below.
      const saved = repairEdit(toPayload(valuesOf(record)), { failed, record })
      await eventually(() => expect(DialogStore.settings?.rawBody).toContain(told))
      // Cancelling keeps the worker's own value, confirming takes the other person's.
      if (whose === 'mine') DialogStore.cancel(DialogStore.shown!)
      else void DialogStore.confirm(DialogStore.shown!)
      expect(await saved).toMatchObject({ success: true })
      await eventually(() => expect(app.changes()).toEqual([]))
      expect(timesheets.need(id).location).toBe('North gate')
      expect(read(timesheets.need(id))).toEqual(values[whose === 'mine' ? 0 : 1])
    }
  },
)

test.each([
  { who: 'their worker', userId: 11 },
  { who: 'a supervisor', userId: 12 },
])('hours that are signed while $who corrects them stay as they were signed', async ({ userId }) => {
  vi.spyOn(console, 'error').mockReturnValue()
  const app = await worker.open({ person: { tenantId: 'ridgeline', userId } })
  const { timesheets } = worker.work
  await app.createTimesheets([samples.timesheet()], 'form')
  const { id } = timesheets.all().at(-1)!
  // The flag is true for user 12, who reads the timesheet as a supervisor.
  await app.getTimesheet(id, userId !== 11)
  app.goOffline()
  await app.updateTimesheets({ id, ...hoursUntil('13:00') })
  // The signature reaches the server after the offline edit was made but before it is sent, so the
  // edit meets hours that are already signed.
  timesheets.change(id, { signature: 'ink.png', signatureName: 'Sam' })
  app.goOnline()
  await eventually(() => expect(app.failed()).toHaveLength(1))
  expect(app.failed()[0]!.getSnapshot().context.errorMessages).toEqual([expect.stringContaining('Sam')])
  // The end is still that of the sample; the 13:00 of the edit was not written.
  expect(endsAt(timesheets.need(id))).toBe('12:00')
})

test('a signature that waits behind an edit does not land on hours that somebody changes meanwhile', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const app = await worker.open()
  const { timesheets } = worker.work
  await app.createTimesheets([samples.timesheet()], 'form')
  const { id } = timesheets.all().at(-1)!
  await app.refreshLists()
  app.goOffline()
  await app.updateTimesheets({ id, comments: 'Rain' })
  // Queued behind the comment, so it must not be sent on its own once that edit is refused.
  await app.updateTimesheets({ id, signature: { name: 'Mia', image: { data: btoa('ink') } } })
  timesheets.change(id, moved(timesheets.need(id), '11:00'))
  app.goOnline()
  await eventually(() => expect(app.failed()).toHaveLength(1))
  const { errorMessages } = app.failed()[0]!.getSnapshot().context
  expect(errorMessages).toEqual([expect.stringContaining('8:00 AM - 11:00 AM')])
  // Neither of the two queued changes has landed: the signature is missing and the comment is
  // still empty.
  expect(timesheets.need(id)).toMatchObject({ signature: null, comments: '' })
})
