// @vitest-environment node
import { DateTime } from 'luxon'
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { startPlatform, type RunningPlatform } from '../../../local-platform'
import { openApp, type RunningApp } from '#/testing/appOnPlatform'
import { signShownDiary } from '#/testing/signShownDiary'

const SAM = 12
const ORDER = 4101
let platform: RunningPlatform
let app: RunningApp
/** The app's way to the platform. */
let reach: typeof fetch
let loading: typeof import('./loadSiteDiary') &
  typeof import('./newDiary') &
  typeof import('./drafts') &
  typeof import('../models/SiteDiaryStore') &
  typeof import('#/data/queryapi/reads') &
  typeof import('../models/SiteDiaryEditState')

beforeAll(async () => {
  platform = await startPlatform({ port: 0, builtAppFolder: false })
  app = await openApp(platform, true, { tenantId: 'ridgeline', userId: SAM })
  await app.signIn()
  reach = fetch
  const { SiteDiaryProgressStore } = await import('#/offline/progressStores')
  await SiteDiaryProgressStore.initialise()
  loading = Object.assign(
    {},
    ...(await Promise.all([
      import('./loadSiteDiary'),
      import('./newDiary'),
      import('./drafts'),
      import('../models/SiteDiaryStore'),
      import('#/data/queryapi/reads'),
      import('../models/SiteDiaryEditState'),
    ])),
  )
})
afterAll(async () => {
  app.close()
  await platform.close()
})
beforeEach(() => {
  vi.stubGlobal('fetch', reach)
  vi.spyOn(console, 'error').mockReturnValue()
})

const work = () => platform.world.of('ridgeline')
const order = async () => (await loading.getOrder(ORDER))!
const today = () => work().today()
const workers = () =>
  loading.SiteDiaryStore.selectedOrderStore!.orderTasks.flatMap(({ timeBlocks }) =>
    timeBlocks.map(({ worker }) => worker.id),
  )

test('a new diary holds who was to work, and its draft brings back what was changed', async () => {
  const { SiteDiaryStore, prepareNewSiteDiary, loadSiteDiary, saveSiteDiaryDraft } = loading
  await prepareNewSiteDiary(await order(), { date: today(), savedId: '1798800000001' })
  const before = workers()
  expect(before.length).toBeGreaterThan(1)
  const [orderTask] = SiteDiaryStore.selectedOrderStore!.orderTasks
  const [block] = orderTask!.timeBlocks
  orderTask!.timeBlockStore.updateWorkerTime({ worker: block!.worker, time: { end: 1500 } })
  await saveSiteDiaryDraft()

  SiteDiaryStore.clear()
  await loadSiteDiary('1798800000001')
  expect(workers()).toEqual(before)
  const restored = SiteDiaryStore.selectedOrderStore!.orderTasks[0]!.getWorkerTimeBlock(block!.worker.id)!
  expect(restored.time.end).toBe(1500)
  expect(loading.SiteDiaryEditState.isEditingSiteDiary).toBe(false)
})

test('whoever goes on to another diary finds nothing of the first in it', async () => {
  const { SiteDiaryStore, SiteDiaryEditState, prepareNewSiteDiary, loadSiteDiary, listSiteDiaryDrafts } =
    loading
  const submitted = work().diaries.find(({ submission, orderId }) => !!submission && orderId === ORDER)!
  platform.fail({ operation: 'getOrderAllocations', delay: 300, times: 1 })
  const preparation = prepareNewSiteDiary(await order(), { date: today(), savedId: '1798800000002' })
  const firstPage = loadSiteDiary('1798800000002')
  await loadSiteDiary(String(submitted.id))
  await Promise.all([preparation, firstPage])
  expect([SiteDiaryStore.siteDiarySummary.id, SiteDiaryStore.siteDiaryDBId]).toEqual([
    String(submitted.id),
    submitted.id,
  ])
  expect([SiteDiaryEditState.isEditingSiteDiary, SiteDiaryEditState.isSiteDiaryInitialising]).toEqual([
    true,
    false,
  ])
  expect(listSiteDiaryDrafts().map(({ savedId }) => savedId)).not.toContain('1798800000002')
})

test('a diary whose answer is lost stays a draft, and is at the server once in the end', async () => {
  const { SiteDiaryStore, prepareNewSiteDiary, listSiteDiaryDrafts } = loading
  const savedId = '1798800000003'
  const isDraft = () => listSiteDiaryDrafts().some((draft) => draft.savedId === savedId)
  // Their own hours would overlap those of the diary.
  work()
    .timesheets.where(({ date }) => date === today())
    .forEach(({ id }) => work().timesheets.remove(id))
  await prepareNewSiteDiary(await order(), { date: today(), savedId })
  SiteDiaryStore.setSummary({
    signature: {
      supervisorName: 'Sam Okafor',
      supervisorSignature: 'data:image/png;base64,AAAA',
      clientName: '',
      clientSignature: null,
    },
  })
  const crew = workers()
  const isListed = async () =>
    (await loading.getSiteDiaryList({ date: today(), includeInProgress: false }))!.some(
      (diary) => diary.order.id === ORDER,
    )
  expect(await isListed()).toBe(false)
  platform.fail({ operation: 'addSiteDiary', noAnswer: 'lost', times: 1 })
  expect([(await signShownDiary()).success, isDraft()]).toEqual([false, true])
  expect(await isListed()).toBe(true)
  expect([(await signShownDiary()).success, isDraft()]).toEqual([true, false])
  const signed = work().diaries.where(({ date, orderId }) => date === today() && orderId === ORDER)
  expect(signed).toHaveLength(1)
  const hours = work().timesheets.where(({ siteDiaryId }) => siteDiaryId === signed[0]!.id)
  expect(hours.map(({ userId }) => userId).sort()).toEqual(crew.sort())
})

test('what a colleague signs while the weather is still on its way is seen before the same day is signed', async () => {
  const { SiteDiaryStore, prepareNewSiteDiary } = loading
  const { findWeather } = await import('../weather/siteWeather')
  const { diaries } = work()
  const ofToday = () => diaries.where(({ date, orderId }) => date === today() && orderId === ORDER)
  ofToday().forEach(({ id }) => diaries.remove(id))
  await prepareNewSiteDiary(await order(), { date: today(), savedId: '1798800000004' })
  platform.fail({ path: '/v2.0/history/hourly', delay: 1000, times: 1 })
  void findWeather(SiteDiaryStore.selectedOrderStore!)
  const signing = signShownDiary()
  await new Promise((resolve) => setTimeout(resolve, 500))
  const { id: _id, ...signed } = diaries.find(({ submission }) => !!submission)!
  diaries.add({ ...signed, date: today(), orderId: ORDER })
  expect(await signing).toMatchObject({ success: false, isChanged: true })
  expect(ofToday()).toHaveLength(1)
})

test('both timesheets of a worker come back from a diary that is signed again, and either locks it', async () => {
  const { SiteDiaryStore, loadSiteDiary } = loading
  const { timesheets, diaries } = work()
  const first = timesheets.find(({ siteDiaryId }) => !!siteDiaryId && !!diaries.need(siteDiaryId).submission)!
  const ofDiary = () => timesheets.where(({ siteDiaryId }) => siteDiaryId === first.siteDiaryId)
  ofDiary().forEach((one) => timesheets.change(one.id, { isApproved: false }))
  const { id: _id, ...hours } = first
  const [entry] = hours.entries
  const at = (time: string) => entry!.startAt!.replace(/T\d\d:\d\d/, `T${time}`)
  const evening = { ...entry!, startAt: at('18:00'), endAt: at('20:00') }
  timesheets.add({ ...hours, isApproved: false, entries: [evening] })
  const told = () =>
    ofDiary().map(({ id, userId, entries }) => [id, userId, entries[0]!.startAt!.slice(0, 16)])
  const before = told()

  const id = String(first.siteDiaryId)
  await loadSiteDiary(id)
  expect(SiteDiaryStore.selectedOrderStore!.approvedTimesheetCount).toBe(0)
  expect(await signShownDiary()).toEqual({ success: true })
  expect(told()).toEqual(before)

  timesheets.change(first.id, { isApproved: true })
  SiteDiaryStore.setSummary({ id: null })
  await loadSiteDiary(id)
  expect(SiteDiaryStore.selectedOrderStore!.approvedTimesheetCount).toBe(1)
})

test('the hour at which a worker went on to another task can be corrected in a diary that was handed in', async () => {
  const { SiteDiaryStore, loadSiteDiary } = loading
  const { checkOrderTasksExistingOverlaps } = await import('../overlaps/overlapChecks')
  const { OrderTaskWarningsStore } = await import('../overlaps/OrderTaskWarningsStore')
  const { timesheets, diaries, roles } = work()
  const first = timesheets.find(({ siteDiaryId }) => !!siteDiaryId && !!diaries.need(siteDiaryId).submission)!
  const { id: _id, ...hours } = first
  const [entry] = hours.entries
  const at = (time: string) => entry!.startAt!.replace(/T\d\d:\d\d/, `T${time}`)
  const from = (start: string, end: string) => ({
    isApproved: false,
    entries: [{ ...entry!, startAt: at(start), endAt: at(end) }],
  })
  timesheets
    .where(({ userId, id }) => userId === first.userId && id !== first.id)
    .forEach(({ id }) => timesheets.remove(id))
  timesheets.change(first.id, from('07:00', '11:00'))
  const roleId = roles.find(({ id }) => id !== first.roleId)!.id
  timesheets.add({ ...hours, ...from('11:00', '15:00'), allocationId: null, roleId })

  const id = String(first.siteDiaryId)
  SiteDiaryStore.setSummary({ id: null })
  await loadSiteDiary(id)
  const { orderTasks } = SiteDiaryStore.selectedOrderStore!
  const worker = { id: first.userId, name: '', avatar: null }
  const times = orderTasks.flatMap((one) => one.getWorkerTimeBlock(worker.id)?.time.start ?? [])
  expect(times).toEqual([420, 660])
  for (const one of orderTasks) {
    const start = one.getWorkerTimeBlock(worker.id)?.time.start
    one.timeBlockStore.updateWorkerTime({ worker, time: start === 420 ? { end: 720 } : { start: 720 } })
  }
  await checkOrderTasksExistingOverlaps(orderTasks)
  expect(OrderTaskWarningsStore.orderWarning).toBeNull()
  expect(await signShownDiary()).toEqual({ success: true })
})

test('a diary that can’t be read is no reason to wait for ever', async () => {
  await expect(loading.loadSiteDiary('1798800000009')).rejects.toThrow('is gone')
  expect(loading.SiteDiaryEditState.isSiteDiaryInitialising).toBe(false)
})

test('a diary that is signed again elsewhere, or after the clocks have changed, leaves every moment where it was', async () => {
  const { timesheets, diaries } = work()
  const first = timesheets.find(({ siteDiaryId }) => !!siteDiaryId && !!diaries.need(siteDiaryId).submission)!
  const ofDiary = () => timesheets.where(({ siteDiaryId }) => siteDiaryId === first.siteDiaryId)
  const nextDay = DateTime.fromISO(first.date).plus({ days: 1 }).toISODate()
  ofDiary().forEach(({ id, entries }, at) =>
    timesheets.change(id, {
      isApproved: false,
      entries: [
        {
          ...entries[0]!,
          // Each worker’s device has told its own offset, and the clocks were set back.
          startAt: `${nextDay}T0${at}:30:00+${11 - (at % 2)}:00`,
          endAt: `${nextDay}T0${at + 1}:00:00+10:00`,
        },
      ],
    }),
  )
  const moments = () =>
    ofDiary().map(({ entries }) => [entries[0]!.startAt!, entries[0]!.endAt!].map((time) => Date.parse(time)))
  const before = moments()
  vi.spyOn(Date.prototype, 'getTimezoneOffset').mockReturnValue(-480)
  const id = String(first.siteDiaryId)
  await loading.loadSiteDiary(id)
  expect(await signShownDiary()).toEqual({ success: true })
  expect(moments()).toEqual(before)
})
