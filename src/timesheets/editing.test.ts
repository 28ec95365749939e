import { expect, it, vi } from 'vitest'
import { playWorker } from '#/testing/workerOnPlatform'

const worker = playWorker()

it('leaves the record alone, whatever is changed in its editor, until it is saved', async () => {
  const app = await worker.open()
  const [, second] = await app.activities()
  await app.fetchDay()
  const today = app.day().date
  const yesterday = new Date(Date.parse(today) - 86_400_000).toISOString().slice(0, 10)
  const id = app.createLooseTimesheet(today)
  app.setTimesheetSite(id, await app.site())
  app.setTimesheetWorkerRole(id, await app.role())
  app.appendActivity(id, app.makeBreak({ startAt: null, endAt: null, minutes: 20 }))
  app.goOffline()
  await app.saveDailyLogTimesheet(id)
  const before = app.readTimesheetOrThrow(id)
  const isListed = () => app.day().timesheets!.some((timesheet) => timesheet.id === id)

  const changes: ((edit: string) => void)[] = [
    (edit) => app.setTimesheetComments(edit, 'Gate 4'),
    (edit) => app.setTimesheetLocation(edit, 'Behind the shed'),
    (edit) => app.setUntimedBreakMinutes(edit, 45),
    (edit) => {
      const { activities } = app.readTimesheetOrThrow(edit)
      const work = activities!.find(({ __typename }) => __typename === 'Labour')!
      const added = { ...work, activity: second!, id: 'localOnly-7', startAt: `${today}T10:00:00` }
      app.setTimesheetActivities(edit, activities!, added)
    },
    (edit) => {
      const { activities } = app.readTimesheetOrThrow(edit)
      app.deleteTimesheetActivity(edit, activities!, activities!.at(-1)!.id)
    },
    (edit) =>
      app.setTimesheetAllowances(edit, [{ __typename: 'Allowance', id: 'a', allowanceId: 1, name: 'Meal' }]),
    (edit) => app.moveTimesheetToDate(edit, yesterday),
  ]
  for (const change of changes) {
    app.beginEditing(id)
    expect(app.isChanged(id)).toBe(false)
    change(app.editIdOf(id))
    expect(app.isChanged(id)).toBe(true)
    expect(app.readTimesheetOrThrow(id)).toEqual(before)
    app.giveUpEditing(id)
  }
  app.beginEditing(id)
  app.setTimesheetCoordinates(app.editIdOf(id), { latitude: 1, longitude: 2 })
  expect(app.isChanged(id)).toBe(false)

  for (const change of changes) change(app.editIdOf(id))
  const edited = app.readTimesheetOrThrow(app.editIdOf(id))
  const send = (success: boolean) =>
    app.sendEdited(id, {
      refresh: () => Promise.resolve(),
      async send() {
        expect([isListed(), app.readTimesheetOrThrow(id).date]).toEqual([false, yesterday])
        return { success }
      },
    })
  await send(false)
  expect(app.readTimesheetOrThrow(id)).toEqual(before)
  expect(isListed()).toBe(true)
  await send(true)
  const { comments, location, payableHours, startAt, endAt, breakMinutes } = edited
  const expected = { comments, location, payableHours, startAt, endAt, breakMinutes }
  expect(app.readTimesheetOrThrow(id)).toMatchObject(expected)
})

it('keeps what others have done at other hours, also where the same end was corrected twice', async () => {
  const app = await worker.open()
  await app.activities()
  await app.fetchDay()
  const today = app.day().date
  const id = app.createLooseTimesheet(today)
  app.setEditOf(id, null)
  const at = (time: string) => `${today}T${time}:00`
  const change = (of: string, end: string) => {
    const { activities } = app.readTimesheetOrThrow(of)
    app.setTimesheetActivities(of, activities!, { ...activities!.at(-1)!, endAt: at(end) })
  }
  app.beginEditing(id)
  change(app.editIdOf(id), '17:30')
  change(id, '16:15')
  const pause = app.makeBreak({ startAt: at('12:00'), endAt: at('12:30'), minutes: null })
  app.setTimesheetActivities(id, app.readTimesheetOrThrow(id).activities!, pause)

  expect(app.takeUpChanges(id)).toEqual(['activityTimes'])
  const ranges = app
    .readTimesheetOrThrow(app.editIdOf(id))
    .activities!.map(({ startAt, endAt }) => `${startAt!.slice(11, 16)} ${endAt!.slice(11, 16)}`)
  expect([ranges[0], ranges[1], ranges.at(-1)!.slice(6)]).toEqual(['07:00 12:00', '12:00 12:30', '17:30'])
  expect(app.takeUpChanges(id)).toEqual([])
})

it.each([true, false])(
  'changes what the client has signed meanwhile only for who knows of it: read first %s',
  async (isRead) => {
    const app = await worker.open()
    const [activity] = await app.activities()
    await app.fetchDay()
    const allocationId = app.day().trackingAllocations![0]!.id
    await app.checkInTrackingAllocation({ allocationId, activity: activity! })
    const { id } = app.day().timesheets![0]!
    worker.pass(8)
    await app.checkOutTrackingAllocation({ allocationId, timesheetId: id })
    app.beginEditing(id)
    app.setTimesheetComments(app.editIdOf(id), 'Rain')

    const atServer = () => worker.arrived().at(-1)!
    const signature = { clientSignature: 'data:image/png;base64,AAAA', clientSignatureName: 'Cara Lindqvist' }
    worker.platform.world.of('ridgeline').timesheets.change(atServer().id, signature)
    const save = () =>
      app.sendEdited(id, {
        refresh: () => app.refreshTimesheet(id),
        send: () => app.updateDailyLogTimesheet(id),
      })
    if (!isRead) worker.platform.fail({ operation: 'getWorkerDayByDate', status: 503 })
    expect(await save()).toMatchObject({ success: false, error: expect.stringContaining('Please check') })
    expect(atServer()).toMatchObject(signature)
    const shown = { comments: 'Rain', ...(isRead && signature) }
    expect(app.readTimesheetOrThrow(app.editIdOf(id))).toMatchObject(shown)
    expect(await save()).toMatchObject({ success: true })
    expect(atServer().comments).toBe('Rain')

    // A signature that has arrived unheard is the worker’s own when it is sent again.
    worker.platform.recover()
    worker.platform.fail({ operation: 'updateDailyLogTimesheet', noAnswer: 'lost', times: 1 })
    const client = { clientSignature: signature.clientSignature, clientSignatureName: 'Harriet Voss' }
    const own = { signature: signature.clientSignature, signatureName: 'Mia Torres' }
    void app.updateDailyLogTimesheet(id, { ...own, ...client })
    await vi.waitFor(() => expect(atServer().clientSignatureName).toBe('Harriet Voss'), { timeout: 8000 })
    app.goOffline()
    app.goOnline()
    await app.settled()
    expect([app.failed(), atServer()]).toMatchObject([[], client])
  },
)
