import { expect, test, vi } from 'vitest'
import { DiaryEditing } from './DiaryEditing'
import { emptyDiary, emptyTask, type Diary, type DiaryTask } from '../models/Diary'
import { SiteDiaryProgressStore } from '#/offline/progressStores'
import { buildSiteDiaryUpdate } from '../models/diaryInput'
import { SiteDiaryStore } from '../models/SiteDiaryStore'
import type { TimeBlock } from '../models/TimeBlock'
import { addToCrew } from '../workers/crew'

vi.mock('#/data/queryapi/reads', async (original) => ({
  ...(await original<typeof import('#/data/queryapi/reads')>()),
  getOverlappingActivities: async () => [],
}))

const DATE = '2027-05-03'
const SAM = 12
const names = ['Ann', 'Ben', 'Cat']

/** "Ann 900" worked until 15:00; with a "#" and a number the server has it as that timesheet. */
function block(told: string): TimeBlock {
  const [name, end, id] = told.split(/ #?/) as [string, string, string?]
  const time = { start: 420, end: Number(end), break: 0, total: Number(end) - 420 }
  const author = { id: SAM, name: 'Sam' }
  return {
    worker: { id: names.indexOf(name) + 1, name, avatar: null },
    time,
    workItems: [],
    allowances: [],
    ...(id && {
      timesheet: { id: Number(id), isApproved: false, createdBy: author, modifiedBy: author },
    }),
  }
}
const task = (id: number, crew: readonly string[], more: Partial<DiaryTask> = {}): DiaryTask => ({
  ...emptyTask(DATE, {
    id,
    start_time: '07:00',
    end_time: '15:00',
    dates: [],
    description: null,
    order_task_shift: null,
    task: { id: 250 + id, name: `Task ${id}`, is_asset_required: false },
  }),
  timeBlocks: crew.map(block),
  ...more,
})
const order = { id: 4101, description: null, geolocation: null, project: null, contacts: [] }
const diary = (orderTasks: readonly DiaryTask[], more: Partial<Diary> = {}): Diary => ({
  ...emptyDiary(order, DATE),
  orderTasks,
  ...more,
})
const signed = (orderTasks: readonly DiaryTask[], more?: Partial<Diary>) =>
  diary(orderTasks, { siteDiaryDBId: 7, ...more })
const done = { isAllocated: true }

const crews = ({ orderTasks }: Diary) =>
  orderTasks.map(({ timeBlocks, isNotWorked }) =>
    isNotWorked ? 'not worked' : timeBlocks.map(({ worker, time }) => `${worker.name} ${time.end}`).join(),
  )

interface Case {
  before: Diary
  own: Diary
  newest: Diary
  joined: string[]
  contested?: string[]
}
const plan = diary([task(1, ['Ann 900', 'Ben 900']), task(2, ['Cat 900'])], { isPlan: true })
const server = signed([task(1, ['Ann 900 #1', 'Ben 900 #2'], done), task(2, ['Cat 900 #3'], done)])

const cases: Record<string, Case> = {
  'a task that was not worked here, and signed as worked by a colleague, has their hours': {
    before: plan,
    own: diary([task(1, ['Ann 900', 'Ben 900'], { isNotWorked: true }), task(2, ['Cat 900'], done)]),
    newest: signed([task(1, ['Ann 900 #1', 'Ben 840 #2'], done), task(2, ['Cat 900 #3'], done)]),
    joined: ['Ann 900,Ben 840', 'Cat 900'],
  },
  'whoever a colleague has taken out of a crew stays out': {
    before: plan,
    own: diary([task(1, ['Ann 900', 'Ben 900'], done), task(2, ['Cat 900'], done)]),
    newest: signed([task(1, ['Ann 900 #1'], done), task(2, ['Cat 900 #3'], done)]),
    joined: ['Ann 900', 'Cat 900'],
  },
  'whoever a colleague has sent to another task stands there alone': {
    before: plan,
    own: diary([task(1, ['Ann 900', 'Ben 900'], done), task(2, ['Cat 900'], done)]),
    newest: signed([task(1, ['Ann 900 #1', 'Ben 900 #2', 'Cat 900 #3'], done), task(2, [])]),
    joined: ['Ann 900,Ben 900,Cat 900', ''],
  },
  'a crew that was gone through here is added where a colleague has told nothing of it': {
    before: plan,
    own: diary([task(1, ['Ann 900', 'Ben 900'], done), task(2, ['Cat 900'])]),
    newest: signed([task(1, []), task(2, [])]),
    joined: ['Ann 900,Ben 900', ''],
  },
  'hours that were changed here are compared with what a colleague has signed as planned': {
    before: plan,
    own: diary([task(1, ['Ann 840', 'Ben 900'], done), task(2, ['Cat 900'])]),
    newest: server,
    joined: ['Ann 840,Ben 900', 'Cat 900'],
    contested: ['Ann 7:00AM - 3:00PM'],
  },
  'a task of a signed diary stays not worked while others change something else': {
    before: server,
    own: signed([
      task(1, ['Ann 900 #1', 'Ben 900 #2'], { ...done, isNotWorked: true }),
      task(2, ['Cat 900 #3'], done),
    ]),
    newest: signed([task(1, ['Ann 900 #1', 'Ben 900 #2'], done), task(2, ['Cat 840 #3'], done)]),
    joined: ['not worked', 'Cat 840'],
  },
  'whoever was sent to another task here stays there': {
    before: server,
    own: signed([task(1, ['Ann 900 #1'], done), task(2, ['Ben 900 #2', 'Cat 900 #3'], done)]),
    newest: signed([task(1, ['Ann 840 #1', 'Ben 900 #2'], done), task(2, ['Cat 900 #3'], done)]),
    joined: ['Ann 840', 'Ben 900,Cat 900'],
  },
}

test.each(Object.entries(cases))('%s', (_name, { before, own, newest, joined, contested = [] }) => {
  const editing = new DiaryEditing('1798800000001', { own, before, sent: [] })
  expect([editing.takeUp(newest), crews(editing.diary)]).toEqual([contested, joined])
  // A second look changes nothing.
  expect([editing.takeUp(newest), crews(editing.diary)]).toEqual([[], joined])
})

test('whoever was taken out comes back with their timesheet, or a new one where it is gone', async () => {
  const editing = new DiaryEditing('7', { own: server, before: server, sent: [] })
  SiteDiaryStore.show(editing)
  const [orderTask] = SiteDiaryStore.selectedOrderStore!.orderTasks
  const ben = orderTask!.getWorkerTimeBlock(2)!
  orderTask!.removeWorkerTime(2)
  await addToCrew(orderTask!, ben.worker)
  expect(orderTask!.getWorkerTimeBlock(2)!.timesheet?.id).toBe(2)
  orderTask!.removeWorkerTime(2)
  editing.takeUp(signed([task(1, ['Ann 900 #1'], done), task(2, ['Cat 900 #3'], done)]))
  await addToCrew(orderTask!, ben.worker)
  expect(orderTask!.getWorkerTimeBlock(2)).toMatchObject({ worker: ben.worker, timesheet: undefined })
})

test('who goes back to the times from before finds the office’s correction in them', () => {
  const editing = new DiaryEditing('7', { own: server, before: server, sent: [] })
  SiteDiaryStore.show(editing)
  const [orderTask] = SiteDiaryStore.selectedOrderStore!.orderTasks
  orderTask!.keepTimes()
  orderTask!.timeBlockStore.updateWorkerTime({ worker: block('Ben 900').worker, time: { end: 600 } })
  editing.takeUp(signed([task(1, ['Ann 960 #1', 'Ben 900 #2'], done), task(2, ['Cat 900 #3'], done)]))
  expect(crews(editing.diary)[0]).toBe('Ann 960,Ben 600')
  orderTask!.putBackTimes()
  expect(crews(editing.diary)[0]).toBe('Ann 960,Ben 900')
})

test('a note and an item keep the ids of their pages, whatever the server calls them by then', () => {
  const note = (id: string, description: string) => ({ id, description, attachment: null })
  const sand = { id: 1, name: 'Sand' }
  const rest = { rate: 1, asset: null, supplier: null, comments: null, docket: null }
  const item = (id: string, quantity: number) => ({ id, quantity, material: sand, ...rest })
  const begun = signed([], { notes: [note('1', 'Gate'), note('2', 'Crane')] })
  const editing = new DiaryEditing('7', { own: begun, before: begun, sent: [] })
  editing.change(({ notes }) => ({
    notes: [notes[0]!, note('2', 'Crane is late')],
    materialTransactions: [item('_1', 5)],
  }))
  editing.noteSent()
  const arrived = {
    notes: [note('3', 'Gate'), note('4', 'Crane is late')],
    materialTransactions: [item('9', 5)],
  }
  const ids = () =>
    [editing.own.notes, editing.own.materialTransactions].map((all) => all.map(({ id }) => id))
  editing.takeUp(signed([], arrived))
  expect(ids()).toEqual([['1', '2'], ['_1']])
  editing.change(({ notes }) => ({ notes: [notes[0]!, { ...notes[1]!, description: 'Crane came at ten' }] }))
  editing.takeUp(signed([], { ...arrived, notes: [note('5', 'Gate'), note('6', 'Crane is late')] }))
  expect(ids()).toEqual([['1', '2'], ['_1']])
  expect(buildSiteDiaryUpdate(7, editing.diary)).toMatchObject({
    notes: [{ description: 'Gate' }, { description: 'Crane came at ten' }],
    material_transactions: [{ id: 9 }],
  })
})

test('an approved diary shows what was approved; what was changed here waits', () => {
  const editing = new DiaryEditing('7', { own: server, before: server, sent: [] })
  const setWeather = (weather: string | null) =>
    editing.change(({ summary }) => ({ summary: { ...summary, weather } }))
  setWeather('Hot')
  const [first, second] = server.orderTasks
  const [ann, ben] = first!.timeBlocks
  const approved = { ...ann!, timesheet: { ...ann!.timesheet!, isApproved: true } }
  editing.takeUp({ ...server, orderTasks: [{ ...first!, timeBlocks: [approved, ben!] }, second!] })
  expect([editing.diary.summary.weather, editing.hasEdit]).toEqual([null, false])
  editing.takeUp(server)
  expect([editing.diary.summary.weather, editing.hasEdit]).toEqual(['Hot', true])
})

const withWeather = (one: Diary, weather: string | null): Diary => ({
  ...one,
  summary: { ...one.summary, weather },
})

test('a tab follows another one, also when news has come while it was keeping its own', async () => {
  const editing = new DiaryEditing('7', { own: server, before: server, sent: [] })
  editing.change((own) => withWeather(own, 'Hot'))
  const keeping = editing.keep()
  editing.takeUp(signed([task(1, ['Ann 840 #1', 'Ben 900 #2'], done), task(2, ['Cat 900 #3'], done)]))
  expect(await keeping).toBe(true)
  editing.follow({ own: withWeather(server, 'Windy'), before: server, sent: [] })
  expect(editing.diary.summary.weather).toBe('Windy')
})

test('a day that a colleague has signed is in one draft, also when one tab has none any more', async () => {
  const draft = '1798800000002'
  const edited = { own: server, before: server, sent: [] }
  const open = () => new DiaryEditing('7', edited, draft)
  const [tab, other] = [open(), open()]
  await SiteDiaryProgressStore.clear()
  await SiteDiaryProgressStore.update(draft, { id: 501, title: '', item: {} })
  for (const weather of ['Hot', null]) tab.change((own) => withWeather(own, weather))
  await tab.keep()
  expect(SiteDiaryProgressStore.size).toBe(0)
  other.change((own) => withWeather(own, 'Windy'))
  await other.keep()
  expect([...SiteDiaryProgressStore.savedItems.keys()]).toEqual(['7'])
})
