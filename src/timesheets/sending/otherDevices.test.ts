// @vitest-environment node
import { DateTime } from 'luxon'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { playWorker } from '#/testing/workerOnPlatform'
import { changeTimesheet, type TimesheetFields } from '../../../local-platform/world/timesheets'

const worker = playWorker()
type App = Awaited<ReturnType<typeof worker.open>>
const [mia, sam] = [11, 12]

beforeEach(() => {
  // The app looks again after some seconds, a test at once.
  const { setTimeout } = globalThis
  const soon = (run: () => void, ms = 0, ...given: []) => setTimeout(run, ms === 4000 ? 50 : ms, ...given)
  vi.stubGlobal('setTimeout', soon)
})

const work = () => worker.platform.world.of('ridgeline')
const today = (time: string) => DateTime.fromISO(time).toISO()!
const activityId = (name: string) => work().activities.find((activity) => activity.name === name)!.id

/** "Formwork 08:00 12:00, Break 12:00" */
const toEntries = (text: string): TimesheetFields['entries'] =>
  text.split(', ').map((entry) => {
    const [, name, start, end = start] = /^(\D+) (\S+)(?: (\S+))?$/.exec(entry)!
    return { activityId: activityId(name!), startAt: today(start!), endAt: today(end!), minutes: null }
  })
const newest = () => worker.arrived().at(-1)!
const hours = () =>
  newest()
    .entries.map(({ activityId: id, startAt, endAt }) => {
      const times = [startAt, ...(endAt === startAt ? [] : [endAt])]
      return [
        work().activities.need(id).name,
        ...times.map((time) => DateTime.fromISO(time!).toFormat('HH:mm')),
      ]
    })
    .map((entry) => entry.join(' '))
    .join(', ')

/** Somebody else, or the worker by another device, leaves the timesheet like this. */
const elsewhere = (userId: number, entries: string, more: TimesheetFields = {}) =>
  changeTimesheet(work(), work().needUser(userId), newest().id, { entries: toEntries(entries), ...more })

/** At work since 8; this device has seen the timesheet as the server has it. */
async function checkIn() {
  const app = await worker.open()
  await app.fetchDay()
  const activity = (await app.activities()).find(({ name }) => name === 'Formwork')!
  const allocationId = app.day().trackingAllocations![0]!.id
  await app.checkInTrackingAllocation({ allocationId, activity })
  await app.fetchDay()
  return { app, activity, allocationId }
}
const timesheetId = (app: App) => app.day().timesheets![0]!.id
const shown = (app: App) =>
  app
    .day()
    .timesheets![0]!.activities!.map(({ activity, startAt, endAt }) =>
      [activity!.name, startAt!.slice(11, 16), ...(endAt === startAt ? [] : [endAt!.slice(11, 16)])].join(
        ' ',
      ),
    )
    .join(', ')

describe('a check-out on a screen that is behind', () => {
  it.each([
    ['keeps a break taken by another device', mia, 'Formwork 08:00 10:00, Break 10:00 10:30, Formwork 10:30'],
    ['ends a break that still runs there', mia, 'Formwork 08:00 10:00, Break 10:00'],
    ['keeps what the office has corrected', sam, 'Formwork 08:15'],
  ])('%s', async (_what, userId, entries) => {
    const { app, allocationId } = await checkIn()
    worker.pass(3)
    elsewhere(userId, entries, { comments: 'Seen' })
    worker.pass(5)
    await app.checkOutTrackingAllocation({ allocationId, timesheetId: timesheetId(app) })
    expect([hours(), newest().comments]).toEqual([`${entries} 16:00`, 'Seen'])
    await vi.waitFor(() => expect(shown(app)).toBe(hours()), { timeout: 10_000 })
  })
})

it.each([
  ['corrected', 'Formwork 08:00 12:15, Break 12:15 12:45, Formwork 12:45'],
  ['deleted', 'Formwork 08:00'],
])('a tapped break that the office has %s stays so', async (_what, entries) => {
  const { app, activity, allocationId } = await checkIn()
  const id = timesheetId(app)
  worker.pass(4)
  await app.trackBreak(id)
  worker.pass(0.5)
  await app.trackLabour(id, activity)
  elsewhere(sam, entries)
  await app.fetchDay()
  expect(shown(app)).toBe(entries)
  worker.pass(3.5)
  await app.checkOutTrackingAllocation({ allocationId, timesheetId: id })
  expect(hours()).toBe(`${entries} 16:00`)
})

it('a shift that was begun by two devices without a connection has one timesheet', async () => {
  const app = await worker.open()
  await app.fetchDay()
  const [activity, other] = await app.activities()
  const [allocation] = app.day().trackingAllocations!
  const before = worker.arrived().length
  app.goOffline()
  await app.checkInTrackingAllocation({ allocationId: allocation!.id, activity: activity! })
  worker.pass(2)

  const { addTimesheet } = await import('../../../local-platform/world/timesheets')
  addTimesheet(work(), work().needUser(mia), {
    userId: mia,
    date: work().today(),
    allocationId: allocation!.trackingAllocationId,
    entries: toEntries(`${other!.name} 10:00`),
  })
  worker.pass(2)
  await app.trackBreak(timesheetId(app))
  app.goOnline()
  await app.settled()
  expect(worker.arrived()).toHaveLength(before + 1)
  expect(hours()).toBe(`${activity!.name} 08:00 10:00, ${other!.name} 10:00 12:00, Break 12:00`)
  await app.fetchDay()
  expect(shown(app)).toBe(hours())
})

it('what another device has replaced in the same moment is sent again', async () => {
  const { app } = await checkIn()
  worker.pass(2)
  await app.trackBreak(timesheetId(app))
  expect(hours()).toBe('Formwork 08:00 10:00, Break 10:00')
  elsewhere(mia, 'Formwork 08:00 09:30, Steel fixing 09:30')
  const joined = 'Formwork 08:00 09:30, Steel fixing 09:30 10:00, Break 10:00'
  await vi.waitFor(() => expect(hours()).toBe(joined), { timeout: 10_000 })
  await vi.waitFor(() => expect(shown(app)).toBe(joined), { timeout: 10_000 })
})

it('nobody’s signature comes under hours that they have not seen', async () => {
  const { app, allocationId } = await checkIn()
  const id = timesheetId(app)
  worker.pass(8)
  await app.checkOutTrackingAllocation({ allocationId, timesheetId: id })
  await app.fetchDay()
  elsewhere(sam, 'Formwork 08:00 15:00')
  const signatures = { signature: 'data:image/png;base64,AAAA', signatureName: 'Mia Torres' }
  expect(await app.updateDailyLogTimesheet(id, signatures)).toMatchObject({
    success: false,
    error: expect.stringContaining('changed on another device'),
  })
  expect(newest().completedAt).toBeNull()
  await vi.waitFor(() => expect(shown(app)).toBe('Formwork 08:00 15:00'), { timeout: 10_000 })
  expect(await app.updateDailyLogTimesheet(id, signatures)).toMatchObject({ success: true })
  expect([hours(), newest().signatureName]).toEqual(['Formwork 08:00 15:00', 'Mia Torres'])
})
