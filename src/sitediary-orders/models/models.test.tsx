import { beforeEach, expect, test, vi } from 'vitest'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { PlatformSettingKey } from '#/state/settings/platformSettings'
import { AppStore } from '#/state/stores/AppStore'
import { DiaryEditing } from '../editing/DiaryEditing'
import {
  payableMinutesWithBreaks,
  summariseActivities,
  toDiaryActivityEntry,
  toFormActivityEntry,
} from './activityEntries'
import { buildBreakOptions } from './breakOptions'
import { emptyDiary, emptyTask, type DiaryTask } from './Diary'
import { formatMinutesAs12Hour } from './diaryTime'
import type { OrderTaskStore } from './OrderTaskStore'
import { OrderTaskWarningsStore, SiteDiaryWarningCode } from '../overlaps/OrderTaskWarningsStore'
import { checkInternalOverlaps } from '../overlaps/overlapChecks'
import { SiteDiaryStore } from './SiteDiaryStore'
import type { DiaryActivityEntry } from './TimeBlock'
import { hasProblems, timeProblems } from './timeProblems'

const DATE = '2027-05-03'
const work = { id: 1, name: 'Formwork', timeModifier: 1 }
const travel = { id: 2, name: 'Travel', timeModifier: -1 }
const pause = { id: 9, name: 'Break', timeModifier: -1 }

const day = { date: DATE, breakActivity: pause, defaultActivity: work }

const entry = (start: string, end: string, activity = work): DiaryActivityEntry => ({
  start_datetime: start.includes('T') ? start : `${DATE}T${start}`,
  end_datetime: end.includes('T') ? end : `${DATE}T${end}`,
  activity,
})

const task = (id: number, start = '07:00', end = '15:00') =>
  emptyTask(DATE, {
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

function open(...orderTasks: DiaryTask[]): OrderTaskStore[] {
  const order = { id: 4101, description: null, geolocation: null, project: null, contacts: [] }
  const diary = { ...emptyDiary(order, DATE), ...day, orderTasks }
  SiteDiaryStore.show(new DiaryEditing('1', { own: diary, before: diary, sent: [] }))
  return SiteDiaryStore.selectedOrderStore!.orderTasks
}

beforeEach(() => {
  SiteDiaryStore.clear()
  OrderTaskWarningsStore.clearAllOrderTaskWarnings()
  AppStore.platformSettings = { [PlatformSettingKey.defaultTimesheetBreaktime]: 30 }
})

test('the usual break is among the choices, at its place', () => {
  const values = () => buildBreakOptions(1).map(({ value }) => value)
  expect(values()).toEqual([0, 15, 30, 45, 60])
  AppStore.platformSettings = { [PlatformSettingKey.defaultTimesheetBreaktime]: 20 }
  expect(values()).toEqual([0, 15, 20, 30, 45, 60])
  expect(() => buildBreakOptions(1, 7)).toThrow('Hour is not divisable by this step number 7')
})

test('a plan over midnight, one shorter than its break, and the people that were asked for', () => {
  const [night, short] = open(task(1, '22:00', '06:00'), task(2, '07:00', '07:15'))
  expect(night!.schedule).toEqual({ start: 1320, end: 1800, break: 30, total: 450 })
  expect(short!.schedule.total).toBe(0)
  expect(short!.quantityForSelectedDate).toBe(4)
})

test('a worker’s time changes by what is given, and nobody comes back who was taken out', () => {
  const orderTask = open(task(1))[0]!
  const { timeBlockStore } = orderTask
  orderTask.addWorker(block(1, 1320, 1800))
  timeBlockStore.updateWorkerTime({ worker: worker(1), time: { end: 120 } })
  expect(orderTask.getWorkerTimeBlock(1)!.time).toEqual({ start: 1320, end: 1560, break: 0, total: 240 })
  timeBlockStore.updateWorkerTime({ worker: worker(1), time: { start: 60, break: 15 } })
  expect(orderTask.getWorkerTimeBlock(1)!.time).toEqual({ start: 60, end: 120, break: 15, total: 45 })
  orderTask.removeWorkerTime(1)
  timeBlockStore.updateAsset({ worker: worker(1) }, null)
  expect(orderTask.timeBlocks).toEqual([])
})

test('totals and completeness leave out what was not worked', () => {
  const [one, other] = open(task(1), task(2, '05:00', '20:00')) as [OrderTaskStore, OrderTaskStore]
  const order = SiteDiaryStore.selectedOrderStore!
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

test('an order task with hours that can’t be right is not complete, however it was left', () => {
  const orderTask = open(task(1))[0]!
  const untimed = (activity: typeof work) => ({ activities: [entry('07:00', '15:30', activity)] })
  orderTask.addWorker({ ...block(1, 420, 600), ...untimed(work) })
  orderTask.setIsAllocated(true)
  const { timeBlockStore } = orderTask
  const code = { id: 1, code: null, label: '' }
  expect(orderTask.isComplete).toBe(true)
  timeBlockStore.setWorkItems({ worker: worker(1) }, [
    { code, time: { start: 420, end: 900, break: 0, total: 480 } },
  ])
  expect(orderTask.isComplete).toBe(false)

  // A break can't be taken out of work that nobody pays.
  vi.spyOn(FeatureFlags.site_diary_activities, 'isEnabled').mockReturnValue(true)
  timeBlockStore.replaceWorkerTime({ worker: worker(1), time: { break: 30 } })
  expect(orderTask.isComplete).toBe(true)
  timeBlockStore.updateBlock({ worker: worker(1) }, () => untimed(travel))
  expect(orderTask.isComplete).toBe(false)
})

test('breaks are taken out of the payable work in which they lie', () => {
  open()
  const whole = entry('07:00', '15:00')
  const cases: [DiaryActivityEntry[], number][] = [
    [[whole, entry('12:00', '12:30', pause)], 450],
    [[whole, entry('12:00', '12:30', pause), entry('15:00', '16:00', travel)], 450],
    [[whole, entry('16:30', '17:00', pause)], 480],
  ]
  expect(cases.map(([entries]) => payableMinutesWithBreaks(entries, day))).toEqual(
    cases.map(([, total]) => total),
  )
  expect(summariseActivities(30, [whole], day)).toEqual({ start: 420, end: 900, break: 30, total: 450 })
  expect(
    summariseActivities(0, [entry('22:00', '23:00'), entry('23:30', '2027-05-04T01:30')], day),
  ).toMatchObject({
    start: 1320,
    end: 1530,
  })
})

test('an entry after midnight stays there when the form changes it', () => {
  open()
  const after = entry('2027-05-04T01:00', '2027-05-04T03:00')
  expect(toDiaryActivityEntry(toFormActivityEntry(after, DATE), DATE)).toEqual(after)
  const over = entry('22:00', '2027-05-04T02:00')
  expect(toDiaryActivityEntry(toFormActivityEntry(over, DATE), DATE)).toEqual(over)
  expect(summariseActivities(0, [after], day)).toMatchObject({ start: 1500, end: 1620 })
})

test('what a form refuses: work over work, breaks over breaks, more hours booked than worked', () => {
  open()
  const time = { start: 420, end: 900, break: 30, total: 450 }
  const isByActivity = vi.spyOn(FeatureFlags.site_diary_activities, 'isEnabled').mockReturnValue(true)
  const problemOf = (...activities: DiaryActivityEntry[]) =>
    timeProblems({ time, workItems: [], activities }, day).activities
  expect(problemOf(entry('07:00', '12:00'), entry('12:00', '15:00'))).toBeUndefined()
  expect(problemOf(entry('07:00', '12:01'), entry('12:00', '15:00'))).toContain('cannot overlap')
  const breaks = [entry('12:00', '12:30', pause), entry('12:15', '12:45', pause)]
  expect(problemOf(entry('07:00', '15:00'), ...breaks)).toContain('Break times')

  isByActivity.mockReturnValue(false)
  const booked = (...totals: number[]) => {
    const code = { id: 1, code: null, label: '' }
    const workItems = totals.map((total) => ({ code, time: { ...time, total } }))
    return timeProblems({ time, workItems }, day)
  }
  expect(hasProblems(booked(210, 240))).toBe(false)
  expect(booked(240, 240).workItems).toContain('cannot exceed')
})

test('who works in two tasks at once is named in both, and counts once', () => {
  vi.spyOn(FeatureFlags.overlapping_times_within_site_diary, 'isEnabled').mockReturnValue(true)
  const [one, other] = open(task(1), task(2)) as [OrderTaskStore, OrderTaskStore]
  one.addWorker(block(1, 420, 725))
  other.addWorker(block(1, 720, 900))
  checkInternalOverlaps()
  expect(OrderTaskWarningsStore.getOrderTaskWarnings(1).getWorkerOverlappingWarning(1)).toContain(
    '12:00 - 15:00 in Task 2',
  )
  expect(OrderTaskWarningsStore.orderWarning).toMatch(/^1 worker/)
  other.setIsNotWorked(true)
  checkInternalOverlaps()
  expect(OrderTaskWarningsStore.orderWarning).toBeNull()
  other.setIsNotWorked(false)
  one.timeBlockStore.updateWorkerTime({ worker: worker(1), time: { end: 720 } })
  checkInternalOverlaps()
  expect(OrderTaskWarningsStore.orderWarning).toBeNull()
})

test('whoever is taken out of a crew, by whomever, takes along all that spoke against them', () => {
  vi.spyOn(FeatureFlags.overlapping_times_within_site_diary, 'isEnabled').mockReturnValue(true)
  const [one, other] = open(task(1), task(2)) as [OrderTaskStore, OrderTaskStore]
  one.addWorker(block(1, 420, 725))
  one.addWorker(block(2, 420, 725))
  other.addWorker(block(1, 720, 900))
  const warnings = OrderTaskWarningsStore.getOrderTaskWarnings(1)
  warnings.setWorkerWarnings(1, SiteDiaryWarningCode.ExistingTimesheetOverlap, ['Elsewhere at that time'])
  expect(warnings.workerWarnings.get(1)).toHaveLength(2)
  SiteDiaryStore.open!.change(({ orderTasks }) => ({
    orderTasks: orderTasks.with(0, { ...orderTasks[0]!, timeBlocks: orderTasks[0]!.timeBlocks.slice(1) }),
  }))
  expect(one.timeBlocks.map(({ worker: { id } }) => id)).toEqual([2])
  expect(OrderTaskWarningsStore.orderWarning).toBeNull()
})

test('the day that was chosen stays for the next diary', () => {
  open()
  SiteDiaryStore.clearNonEssentialProperties()
  expect([SiteDiaryStore.dateText, SiteDiaryStore.selectedOrderStore]).toEqual([DATE, undefined])
  expect(formatMinutesAs12Hour(1500)).toBe('1:00AM (+1)')
})
