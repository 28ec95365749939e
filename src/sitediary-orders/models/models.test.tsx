import { DateTime } from 'luxon'
import { beforeEach, expect, test, vi } from 'vitest'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { PlatformSettingKey } from '#/state/settings/platformSettings'
import { AppStore } from '#/state/stores/AppStore'
import { hasProblems, timeProblems } from '../workers/times/timeProblems'
import { payableMinutesWithBreaks, spanOfEntry, summariseActivities, timesOfSpan } from './activityEntries'
import { buildBreakOptions } from './breakOptions'
import { formatMinutesAs12Hour } from './diaryTime'
import { OrderStore } from './OrderStore'
import { OrderTaskStore } from './OrderTaskStore'
import { OrderTaskWarningsStore } from './OrderTaskWarningsStore'
import { checkInternalOverlaps } from './overlapChecks'
import { SiteDiaryStore } from './SiteDiaryStore'
import type { DiaryActivityEntry } from './TimeBlock'

const DATE = '2027-05-03'
const work = { id: 1, name: 'Formwork', timeModifier: 1 }
const travel = { id: 2, name: 'Travel', timeModifier: -1 }
const pause = { id: 9, name: 'Break', timeModifier: -1 }

const entry = (start: string, end: string, activity = work): DiaryActivityEntry => ({
  start_datetime: start.includes('T') ? start : `${DATE}T${start}`,
  end_datetime: end.includes('T') ? end : `${DATE}T${end}`,
  activity,
})

const orderTask = (id: number, start = '07:00', end = '15:00') =>
  new OrderTaskStore(DATE, {
    id,
    start_time: start,
    end_time: end,
    dates: [{ date: `${DATE}T00:00:00`, quantity: 4 }],
    description: null,
    task: { id: 251, name: `Task ${id}`, is_asset_required: false },
    order_task_shift: null,
  })

const worker = (id: number, name = 'Ada') => ({ id, name, avatar: null })
const block = (id: number, start: number, end: number, name?: string) => ({
  worker: worker(id, name),
  time: { start, end, break: 0 },
})

function open(...orderTasks: OrderTaskStore[]): OrderStore {
  const order = { id: 4101, description: null, geolocation: null, project: null, contacts: [] }
  const store = new OrderStore(order)
  orderTasks.forEach(store.addOrderTask)
  SiteDiaryStore.setOrders([store])
  SiteDiaryStore.setSummary({ order, date: DateTime.fromISO(DATE) })
  return store
}

beforeEach(() => {
  SiteDiaryStore.clear()
  OrderTaskWarningsStore.clearAllOrderTaskWarnings()
  AppStore.platformSettings = { [PlatformSettingKey.defaultTimesheetBreaktime]: 30 }
  SiteDiaryStore.takeActivities({ breakActivity: pause, defaultActivity: work })
})

test('the usual break is among the choices, at its place', () => {
  const values = () => buildBreakOptions(1).map(({ value }) => value)
  expect(values()).toEqual([0, 15, 30, 45, 60])
  AppStore.platformSettings = { [PlatformSettingKey.defaultTimesheetBreaktime]: 20 }
  expect(values()).toEqual([0, 15, 20, 30, 45, 60])
  expect(() => buildBreakOptions(1, 7)).toThrow('Hour is not divisable by this step number 7')
})

test('a plan over midnight, one shorter than its break, and the people that were asked for', () => {
  expect(orderTask(1, '22:00', '06:00').schedule).toEqual({ start: 1320, end: 1800, break: 30, total: 450 })
  expect(orderTask(1, '07:00', '07:15').schedule.total).toBe(0)
  expect(orderTask(1).quantityForSelectedDate).toBe(4)
})

test('a worker’s time changes by what is given, and nobody comes back who was taken out', () => {
  const task = orderTask(1)
  const { timeBlockStore } = task
  task.addWorker(block(1, 1320, 1800))
  timeBlockStore.updateWorkerTime({ worker: worker(1), time: { end: 120 } })
  expect(task.getWorkerTimeBlock(1)!.time).toEqual({ start: 1320, end: 1560, break: 0, total: 240 })
  timeBlockStore.updateWorkerTime({ worker: worker(1), time: { start: 60, break: 15 } })
  expect(task.getWorkerTimeBlock(1)!.time).toEqual({ start: 60, end: 120, break: 15, total: 45 })
  task.removeWorkerTime(1)
  timeBlockStore.updateAsset({ worker: worker(1) }, null)
  expect(task.timeBlocks).toEqual([])
})

test('totals and completeness leave out what was not worked', () => {
  const [one, other] = [orderTask(1), orderTask(2, '05:00', '20:00')]
  const order = open(one, other)
  one.addWorker(block(1, 420, 900, 'adam'))
  one.addWorker(block(2, 420, 900, 'Carl'))
  other.addWorker(block(3, 420, 900))
  expect(one.timeBlocks.map(({ worker: { name } }) => name)).toEqual(['Carl', 'adam'])
  one.setIsAllocated(true)
  expect([order.totalTimeDisplay, order.orderIsComplete]).toEqual(['24:00 H', false])
  other.setIsNotWorked(true)
  expect([order.totalTimeDisplay, order.orderIsComplete, order.earliestShift]).toEqual(['16:00 H', true, 420])
  one.setIsNotWorked(true)
  expect([order.totalTimeDisplay, order.orderIsComplete, SiteDiaryStore.totalTime]).toEqual([
    '0:00 H',
    false,
    null,
  ])
})

test('breaks are taken out of the payable work in which they lie', () => {
  open()
  const day = entry('07:00', '15:00')
  const cases: [DiaryActivityEntry[], number][] = [
    [[day, entry('12:00', '12:30', pause)], 450],
    [[day, entry('12:00', '12:30', pause), entry('15:00', '16:00', travel)], 450],
    [[day, entry('16:30', '17:00', pause)], 480],
  ]
  expect(cases.map(([entries]) => payableMinutesWithBreaks(entries))).toEqual(cases.map(([, total]) => total))
  expect(summariseActivities(30, [day])).toEqual({ start: 420, end: 900, break: 30, total: 450 })
  expect(summariseActivities(0, [entry('22:00', '23:00'), entry('23:30', '2027-05-04T01:30')])).toMatchObject(
    {
      start: 1320,
      end: 1530,
    },
  )
})

test('an entry after midnight stays there when the form changes it', () => {
  open()
  const after = entry('2027-05-04T01:00', '2027-05-04T03:00')
  expect({ ...after, ...timesOfSpan(spanOfEntry(after)) }).toEqual(after)
  const over = entry('22:00', '2027-05-04T02:00')
  expect({ ...over, ...timesOfSpan(spanOfEntry(over)) }).toEqual(over)
  expect(summariseActivities(0, [after])).toMatchObject({ start: 1500, end: 1620 })
})

test('what a form refuses: work over work, breaks over breaks, more hours booked than worked', () => {
  open()
  const time = { start: 420, end: 900, break: 30, total: 450 }
  const isByActivity = vi.spyOn(FeatureFlags.site_diary_activities, 'isEnabled').mockReturnValue(true)
  const problemOf = (...activities: DiaryActivityEntry[]) =>
    timeProblems({ time, workItems: [], activities }).activities
  expect(problemOf(entry('07:00', '12:00'), entry('12:00', '15:00'))).toBeUndefined()
  expect(problemOf(entry('07:00', '12:01'), entry('12:00', '15:00'))).toContain('cannot overlap')
  const breaks = [entry('12:00', '12:30', pause), entry('12:15', '12:45', pause)]
  expect(problemOf(entry('07:00', '15:00'), ...breaks)).toContain('Break times')

  isByActivity.mockReturnValue(false)
  const booked = (...totals: number[]) => {
    const code = { id: 1, code: null, label: '' }
    return timeProblems({ time, workItems: totals.map((total) => ({ code, time: { ...time, total } })) })
  }
  expect(hasProblems(booked(210, 240))).toBe(false)
  expect(booked(240, 240).workItems).toContain('cannot exceed')
})

test('who works in two tasks at once is named in both, and counts once', () => {
  vi.spyOn(FeatureFlags.overlapping_times_within_site_diary, 'isEnabled').mockReturnValue(true)
  const [one, other] = [orderTask(1), orderTask(2)]
  open(one, other)
  one.addWorker(block(1, 420, 725))
  other.addWorker(block(1, 720, 900))
  checkInternalOverlaps()
  expect(OrderTaskWarningsStore.getWorkerWarning(1, 1)).toContain('12:00 - 15:00 in Task 2')
  expect(OrderTaskWarningsStore.orderWarning).toMatch(/^1 worker/)
  other.setIsNotWorked(true)
  checkInternalOverlaps()
  expect(OrderTaskWarningsStore.orderWarning).toBeNull()
  other.setIsNotWorked(false)
  one.timeBlockStore.updateWorkerTime({ worker: worker(1), time: { end: 720 } })
  checkInternalOverlaps()
  expect(OrderTaskWarningsStore.orderWarning).toBeNull()
})

test('the day that was chosen stays for the next diary', () => {
  open()
  SiteDiaryStore.clearNonEssentialProperties()
  expect([SiteDiaryStore.dateText, SiteDiaryStore.selectedOrderStore]).toEqual([DATE, undefined])
  expect(formatMinutesAs12Hour(1500)).toBe('1:00AM (+1)')
})
