// @vitest-environment node
import { DateTime } from 'luxon'
import { runInAction } from 'mobx'
import { beforeEach, describe, expect, it } from 'vitest'
import type { PlatformSettings } from '#/state/settings/platformSettings'
import { playWorker } from '#/testing/workerOnPlatform'

const worker = playWorker()
let app: Awaited<ReturnType<typeof worker.open>>

const today = () => DateTime.now().toISODate()
const day = (days: number) => DateTime.now().plus({ days }).toISODate()!
const times = (id: string) =>
  app
    .readTimesheetOrThrow(id)
    .activities!.map(({ __typename, startAt, endAt }) =>
      [__typename, startAt?.slice(11, 16), endAt?.slice(11, 16)].join(' '),
    )
const set = (settings: PlatformSettings) =>
  runInAction(() => {
    app.AppStore.platformSettings = settings
  })

async function open(flags: Record<string, boolean> = {}) {
  for (const [name, isOn] of Object.entries(flags)) worker.platform.setFlag(name, isOn, 'ridgeline')
  app = await worker.open()
  await app.activities()
  await app.fetchDay()
}

describe('a timesheet without an allocation', () => {
  beforeEach(() => open())

  it.each([
    ['', '07:00', '15:00'],
    ['{"start_time": "06:00"}', '06:00', '15:00'],
    ['{"start_time": "early"', '07:00', '15:00'],
    ['null', '07:00', '15:00'],
    ['{"start_time": "22:00", "end_time": "06:00"}', '22:00', '06:00'],
  ])('takes the usual times from the setting %j', (order_tasks_default_times, start, end) => {
    set({ order_tasks_default_times })
    const id = app.createLooseTimesheet(today())
    expect(times(id)).toEqual([`Labour ${start} ${end}`])
    expect(app.readTimesheetOrThrow(id).payableHours).toBeGreaterThan(0)
  })

  it('is never one of a day to come', () => {
    expect(app.readTimesheetOrThrow(app.createLooseTimesheet(day(7))).date).toBe(today())
    expect(app.readTimesheetOrThrow(app.createLooseTimesheet(day(-1))).date).toBe(day(-1))
  })

  it('is gone on with where it was begun, also from a day to come', async () => {
    const { addLooseTimesheet } = await import('./addTimesheet')
    const { RouteStore } = await import('#/state/navigation/RouteStore')
    const open = () => {
      addLooseTimesheet(DateTime.now().plus({ days: 7 }))
      return RouteStore.currentPath!.split('/').at(-1)!
    }
    const id = open()
    app.setTimesheetWorkerRole(id, await app.role())
    expect(open()).toBe(id)
  })

  it('is not what was begun for somebody else in a diary', async () => {
    const [{ addLooseTimesheet }, { RouteStore }, { createLocalSiteDiaryTimesheet }] = await Promise.all([
      import('./addTimesheet'),
      import('#/state/navigation/RouteStore'),
      import('#/sitediary/localSiteDiaryTimesheet'),
    ])
    const worker = { workerId: 12, fullName: 'Noah Reid', avatarUrl: null }
    const other = createLocalSiteDiaryTimesheet({ worker, date: today(), workerRole: await app.role() })
    addLooseTimesheet(DateTime.now())
    expect(RouteStore.currentPath).not.toContain(other.id)
  })

  it('moves to another day with all its times, and is gone when it is given up', () => {
    const id = app.createLooseTimesheet(today())
    app.appendActivity(
      id,
      app.makeBreak({ startAt: `${today()}T12:00:00`, endAt: `${today()}T12:30:00`, minutes: null }),
    )
    app.moveTimesheetToDate(id, day(-1))
    const { date, activities } = app.readTimesheetOrThrow(id)
    expect([date, ...activities!.map(({ startAt }) => startAt!.slice(0, 10))]).toEqual(Array(3).fill(day(-1)))
    app.evictInProgressTimesheet(id)
    expect(JSON.stringify(app.graphClient.cache.extract())).not.toContain(activities![0]!.id)
  })
})

it('gets the break that the tenant wants after four hours, and none for a short day', async () => {
  await open({ payroll_auto_add_break_to_timesheet: true, daily_log_detailed_break: true })
  const settings = { payroll_auto_add_break_to_timesheet: 1, mobile_default_breaktime: 30 }
  set({ ...settings, order_tasks_default_times: '{"start_time": "07:00", "end_time": "12:01"}' })
  expect(times(app.createLooseTimesheet(today()))).toEqual([
    'Labour 07:00 11:00',
    'Break 11:00 11:30',
    'Labour 11:30 12:01',
  ])
  set({ ...settings, order_tasks_default_times: '{"start_time": "07:00", "end_time": "12:00"}' })
  expect(times(app.createLooseTimesheet(today()))).toEqual(['Labour 07:00 12:00'])
})

it('has its break by the minutes where breaks have no times', async () => {
  await open({ daily_log_detailed_break: false })
  set({ mobile_default_breaktime: 30 })
  const id = app.createLooseTimesheet(today())
  expect(app.readTimesheetOrThrow(id)).toMatchObject({ breakMinutes: 30, payableHours: 7.5, breakCount: 1 })
  app.setUntimedBreakMinutes(id, 0)
  app.setUntimedBreakMinutes(id, 45)
  expect(app.readTimesheetOrThrow(id)).toMatchObject({ breakMinutes: 45, breakCount: 1 })
})

it('takes site, role and times from the allocation, which stays in the feed until it is saved', async () => {
  await open()
  const [allocation] = app.day().trackingAllocations!
  const id = app.createAllocationTimesheet(allocation!.id)
  const { shift, site } = allocation!
  expect(app.readTimesheetOrThrow(id)).toMatchObject({
    site: { id: site!.id },
    workerRole: { id: shift!.workerRole!.id },
    startAt: shift!.startAt,
    endAt: shift!.endAt,
  })
  const isOffered = () => app.day().trackingAllocations!.some((other) => other.id === allocation!.id)
  expect(isOffered()).toBe(true)
  await app.saveDailyLogTimesheet(id, allocation!.id)
  expect(isOffered()).toBe(false)
})
