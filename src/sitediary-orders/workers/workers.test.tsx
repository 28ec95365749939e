import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { getProjectWorkItems } from '#/data/queryapi/reads'
import { PlatformSettingKey } from '#/state/settings/platformSettings'
import { AppStore } from '#/state/stores/AppStore'
import { DiaryEditing } from '../editing/DiaryEditing'
import { emptyDiary, emptyTask } from '../models/Diary'
import type { OrderTaskStore } from '../models/OrderTaskStore'
import { SiteDiaryStore } from '../models/SiteDiaryStore'
import type { TimeBlock } from '../models/TimeBlock'
import { AddWorkerPanel } from './AddWorkerPanel'
import { applyToAll, commonValues } from './bulk/bulkValues'
import { addToCrew } from './crew'
import { TimeCardActivities } from './times/TimeCardActivities'
import { WorkerTimeCard } from './times/WorkerTimeCard'

vi.mock('#/data/queryapi/reads', async (original) => ({
  ...(await original<typeof import('#/data/queryapi/reads')>()),
  getOverlappingActivities: async () => [],
  getShiftWorkItems: async () => [],
  getProjectWorkItems: vi.fn(),
  getuserList: async () => [{ id: 5, full_name: 'Ada', user_pic: null }],
}))

const DATE = '2027-05-03'
const pour = { id: 1, name: 'Concrete pour', timeModifier: 1 }
const pause = { id: 9, name: 'Break', timeModifier: -1 }

const item = (id: number, total: number) => ({
  code: { id, code: `C-${id}`, label: 'Concrete' },
  time: { start: 420, end: 420 + total, break: 0, total },
})
const block = (id: number, start: number, end: number, workItems: TimeBlock['workItems'] = []) => ({
  worker: { id, name: `Worker ${id}`, avatar: null },
  time: { start, end, break: 30, total: end - start - 30 },
  workItems,
  allowances: [],
})

let orderTask: OrderTaskStore
const spanOf = (id: number) => {
  const { start, end } = orderTask.getWorkerTimeBlock(id)!.time
  return [start, end]
}

function open(start_time: string, end_time: string, timeBlocks: TimeBlock[]): void {
  const planned = { start_time, end_time, dates: [], description: null, order_task_shift: null }
  const task = { id: 251, name: 'Concreter', is_asset_required: false }
  const order = { id: 4101, description: null, geolocation: null, project: null, contacts: [] }
  const empty = emptyDiary(order, DATE)
  const diary = {
    ...empty,
    summary: { ...empty.summary, project: { id: 501, name: 'Bridge', hasWorkItemCodes: true } },
    breakActivity: pause,
    defaultActivity: pour,
    orderTasks: [{ ...emptyTask(DATE, { id: 4201, task, ...planned }), timeBlocks }],
  }
  SiteDiaryStore.show(new DiaryEditing('1', { own: diary, before: diary, sent: [] }))
  orderTask = SiteDiaryStore.selectedOrderStore!.orderTasks[0]!
}

afterEach(cleanup)
beforeEach(() => {
  AppStore.platformSettings = {
    [PlatformSettingKey.defaultTimesheetBreaktime]: 30,
    [PlatformSettingKey.allowDefaultWorkItem]: 1,
  }
})

test.each([
  { name: 'alike', starts: [420, 420, 420], hours: [240, 240, 240], start: 420, total: 240 },
  { name: 'one begins later', starts: [420, 420, 450], hours: [240, 240, 240], start: 360, total: 240 },
  { name: 'other hours', starts: [420, 420, 420], hours: [240, 240, 300], start: 420, total: 450 },
])('what several workers begin with in bulk: $name', ({ starts, hours, start, total }) => {
  const blocks = starts.map((time, at) => block(at, time, 900, [item(7, hours[at]!), item(100 + at, 60)]))
  open('06:00', '15:00', blocks)
  const { time, workItems } = commonValues(blocks, orderTask.schedule)
  expect(time.start).toBe(start)
  // Only the code that all of them have.
  expect(workItems).toEqual([{ ...item(7, total), time: { start, end: start + total, break: 0, total } }])
})

test('a time in bulk reaches those who were chosen, over midnight too, and leaves their work items at its start', () => {
  const blocks = [1, 2, 3].map((id) => block(id, 420, 900, [item(id, 60)]))
  open('07:00', '15:00', blocks)
  const time = { start: 1320, end: 360, break: 0, total: 0 }
  applyToAll(orderTask, blocks.slice(0, 2), { time, workItems: [] })
  expect([1, 2, 3].map(spanOf)).toEqual([
    [1320, 1800],
    [1320, 1800],
    [420, 900],
  ])
  expect(orderTask.getWorkerTimeBlock(1)!.workItems).toEqual([])
  orderTask.timeBlockStore.updateWorkerTime({ worker: blocks[2]!.worker, time: { start: 480 } })
  expect(orderTask.getWorkerTimeBlock(3)!.workItems[0]!.time).toMatchObject({ start: 480, end: 540 })
})

test('the only work item code is booked once for a worker who is taken out and in again meanwhile', async () => {
  open('22:00', '06:00', [])
  const answers: (() => void)[] = []
  const rows = [{ id: 7, is_active: true, work_item: { id: 7, code: 'C-7', label: 'Concrete' } }]
  vi.mocked(getProjectWorkItems).mockImplementation(
    () => new Promise((resolve) => answers.push(() => resolve(rows as never))),
  )
  const ada = { id: 5, name: 'Ada', avatar: null }
  const first = addToCrew(orderTask, ada)
  orderTask.removeWorkerTime(5)
  const second = addToCrew(orderTask, ada)
  await vi.waitFor(() => expect(answers).toHaveLength(2))
  answers.forEach((answer) => answer())
  await Promise.all([first, second])
  const { workItems, activities } = orderTask.getWorkerTimeBlock(5)!
  expect(workItems.map(({ time }) => time.total)).toEqual([450])
  expect(activities).toMatchObject([
    { start_datetime: `${DATE}T22:00`, end_datetime: '2027-05-04T06:00', activity: pour },
  ])
})

test('whoever leaves wrong times behind has the old ones again, and nobody is lost', () => {
  open('07:00', '15:00', [block(1, 420, 900), block(2, 420, 900)])
  const change = () =>
    orderTask.timeBlockStore.updateWorkerTime({
      worker: { id: 1, name: '', avatar: null },
      time: { end: 600 },
    })
  orderTask.keepTimes()
  change()
  orderTask.putBackTimes()
  expect([1, 2].map(spanOf)).toEqual([
    [420, 900],
    [420, 900],
  ])
  change()
  orderTask.removeWorkerTime(2)
  orderTask.putBackTimes()
  expect(orderTask.timeBlocks.map(({ worker }) => worker.id)).toEqual([1])
})

test('an activity of the night stays on its day when it is changed, and the last timed break leaves the usual one', () => {
  open('22:00', '06:00', [])
  const entry = (start_datetime: string, end_datetime: string, activity = pour) => ({
    start_datetime,
    end_datetime,
    activity,
  })
  const activities = [
    entry(`${DATE}T22:00`, '2027-05-04T01:00'),
    entry('2027-05-04T01:00', '2027-05-04T01:30', pause),
  ]
  const onChange = vi.fn()
  render(
    <TimeCardActivities
      block={{ ...block(1, 1320, 1530), activities }}
      schedule={orderTask.schedule}
      onChange={onChange}
    />,
  )
  fireEvent.change(screen.getAllByLabelText('Start time')[1]!, { target: { value: '00:45' } })
  expect(onChange).toHaveBeenLastCalledWith([
    activities[0],
    { ...activities[1], start_datetime: '2027-05-04T00:45' },
  ])
  fireEvent.click(screen.getAllByText('delete')[1]!)
  expect(onChange).toHaveBeenLastCalledWith([activities[0]], 30)
})

test.each([
  { plan: ['22:00', '06:00'], typed: '01:00', start: 1500, day: 'Tue, 4 May' },
  { plan: ['22:00', '06:00'], typed: '21:30', start: 1290, day: null },
  { plan: ['00:30', '08:30'], typed: '23:45', start: -15, day: 'Sun, 2 May' },
  { plan: ['07:00', '15:00'], typed: '05:00', start: 300, day: null },
])('planned from $plan, a worker who came at $typed is on the right day', ({ plan, typed, start, day }) => {
  open(plan[0]!, plan[1]!, [])
  orderTask.timeBlockStore.setTimeBlocks([{ ...block(1, 0, 0), time: orderTask.schedule }])
  const card = () => (
    <WorkerTimeCard block={orderTask.getWorkerTimeBlock(1)!} orderTask={orderTask} isSelected={false} />
  )
  const { rerender } = render(card())
  const [first] = screen.getAllByTestId('timeInput')
  fireEvent.change(first!, { target: { value: typed } })
  expect(spanOf(1)).toEqual([start, orderTask.schedule.end])
  rerender(card())
  expect(screen.queryByText(/, \d May/)?.textContent ?? null).toBe(day)
})

test('a break after midnight follows the work of an evening, and further work the latest that was done', () => {
  open('15:00', '23:00', [])
  const late = { start_datetime: `${DATE}T15:00`, end_datetime: '2027-05-04T01:30', activity: pour }
  const breakAt = (start: string, end: string) => ({
    start_datetime: `2027-05-04T${start}`,
    end_datetime: `2027-05-04T${end}`,
    activity: pause,
  })
  const onChange = vi.fn()
  const activities = [late, breakAt('01:30', '02:30')]
  render(
    <TimeCardActivities
      block={{ ...block(1, 900, 1530), activities }}
      schedule={orderTask.schedule}
      onChange={onChange}
    />,
  )
  fireEvent.change(screen.getAllByLabelText('Start time')[1]!, { target: { value: '00:15' } })
  expect(onChange).toHaveBeenLastCalledWith([late, breakAt('00:15', '02:30')])
  fireEvent.click(screen.getByText('+ Break'))
  expect(onChange).toHaveBeenLastCalledWith([...activities, breakAt('02:30', '03:30')])
})

test('a panel that is closed while somebody types offers its workers the next time', async () => {
  open('07:00', '15:00', [])
  const panel = (isOpen: boolean) => (
    <AddWorkerPanel orderTask={orderTask} isOpen={isOpen} onSelect={vi.fn()} onClose={vi.fn()} />
  )
  const { rerender } = render(panel(true))
  await screen.findByText('Ada')
  fireEvent.change(screen.getByPlaceholderText('Search'), { target: { value: 'x' } })
  expect(screen.queryByText('Ada')).toBeNull()
  rerender(panel(false))
  await vi.waitFor(() => expect(screen.queryByRole('dialog')).toBeNull())
  rerender(panel(true))
  await screen.findByText('Ada')
})
