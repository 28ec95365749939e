// @vitest-environment node
import { DateTime } from 'luxon'
import { beforeEach, describe, expect, test, vi } from 'vitest'
import type { SupervisorSaveSiteDiaryInput } from '#/data/dashboard/documents'
import type { DecisionName } from '#/data/writing/decisionNames'
import type { LegacyTimesheet } from '#/data/queryapi/records'
import { addTimesheet, changeTimesheet } from '../../local-platform/world/timesheets'
import { encodeGlobalId } from '#/util/globalId'
import type { DiaryList } from '#/sitediary/removeRecord'
import { playOlderWorker, samples } from './playOlderWorker'
import { signShownDiary } from './signShownDiary'
import type { App } from './writeRow'

const MIA = 11
const SAM = 12
const NOAH = 13
const CALLUM = 101
const worker = playOlderWorker()

interface DecisionRow {
  /** Who decides, when not Mia. */
  userId?: number
  /** Makes at the server what is decided on, where the demo has nothing of it. */
  prepare?(): void
  /** The operation that reads the record anew. None for what may wait on the device: it is compared when it is sent. */
  reads?: string
  /** Opens the page, and gives its button. */
  open(app: App): Promise<() => Promise<{ success?: boolean }>>
  /** Somebody else changes what the page shows. */
  change(): unknown
  /** Somebody else decides first, so that it is no longer theirs. */
  forestall?(): unknown
  isDecided(): boolean
  /** When its request is lost it goes out again at once, after another look. */
  looksAgain?: true
}

const order = () => worker.work.orders.find(({ name }) => name.startsWith('Bridge deck'))!
const shiftOfToday = () =>
  worker.work.shifts.find(
    ({ orderRoleId, startAt }) =>
      worker.work.orderRoles.need(orderRoleId).orderId === order().id &&
      startAt.startsWith(worker.work.today()),
  )!
let orderEnd = ''
const newestLeave = () => worker.work.leaveRequests.all().at(-1)!
const addLeave = () =>
  worker.work.leaveRequests.add({
    ...worker.work.leaveRequests.all()[0]!,
    userId: MIA,
    createdBy: MIA,
    status: 'PENDING',
  })

const yesterday = DateTime.now().minus({ days: 1 }).toISODate()
const signatures = { signature: 'data:image/png;base64,AAAA', signatureName: 'Mia Torres' }

/** Mia's hours of yesterday, which the office can correct and approve. */
const hours = {
  there: () => worker.work.timesheets.where(({ userId }) => userId === MIA).at(-1)!,
  entriesUntil(end: string) {
    const toTime = (time: string) => DateTime.fromISO(`${yesterday}T${time}`).toISO()!
    const activityId = worker.work.activities.all()[0]!.id
    return [{ activityId, startAt: toTime('08:00'), endAt: toTime(end), minutes: null }]
  },
  prepare() {
    const { work } = worker
    const timesheet = { userId: MIA, date: yesterday, orderId: order().id, roleId: work.roles.all()[0]!.id }
    addTimesheet(work, work.needUser(MIA), { ...timesheet, entries: hours.entriesUntil('16:00') })
  },
  /** Gives the id under which the device has them. */
  async read({ graphClient, documents }: App) {
    const { data } = await graphClient.query({
      query: documents.getWorkerDayByDate,
      variables: { date: yesterday },
      fetchPolicy: 'network-only',
    })
    return data!.workerDay!.timesheets!.find(({ timesheetId }) => timesheetId === hours.there().id)!.id
  },
  change() {
    const entries = hours.entriesUntil('13:00')
    changeTimesheet(worker.work, worker.work.needUser(SAM), hours.there().id, { entries })
  },
  forestall: () => worker.work.timesheets.change(hours.there().id, { isApproved: true }),
  isDecided: () => hours.there().signatureName === signatures.signatureName,
}

/** The same hours on an older page. */
async function seenOlder(app: App, isSupervisor: boolean) {
  const { toPayload, valuesOf } = await import('#/timesheets/legacy/form/timesheetValues')
  const timesheets = [(await app.getTimesheet(hours.there().id, isSupervisor, true))!]
  return { timesheets, isSupervisor, shows: (one: LegacyTimesheet) => toPayload(valuesOf(one)) }
}

const siteDiary = () =>
  worker.work.diaries.find(({ orderId, date }) => orderId === order().id && date === worker.work.today())
/** A supervisor has the diary of today on screen, in which something stands already. */
async function openDiary(input: SupervisorSaveSiteDiaryInput = { manualWeather: 'WINDY' }) {
  const { readSiteDiary } = await import('#/sitediary/readSiteDiary')
  const { saveSiteDiary } = await import('#/sitediary/saveSiteDiary')
  const identifier = { orderId: encodeGlobalId('Order', order().id)!, date: worker.work.today() }
  if (!siteDiary()?.modifiedAt) await saveSiteDiary(identifier, input)
  return { identifier, shown: await readSiteDiary(identifier) }
}
const changeDiary = () =>
  worker.work.diaries.change(siteDiary()!.id, {
    notes: [{ id: 1, description: 'Wall is 30 cm off', attachment: null }],
  })
const signDiary = () =>
  worker.work.diaries.change(siteDiary()!.id, {
    submission: { at: worker.work.stamp(), userId: MIA, signature: 'data:2' },
    client: { name: 'Voss', signature: 'data:3' },
  })

/** A record of today's diary, which a supervisor has open in its sheet. */
const diaryRecord = (
  list: DiaryList,
  make: () => SupervisorSaveSiteDiaryInput,
  isThere: () => boolean,
  change: () => unknown,
): DecisionRow => ({
  userId: SAM,
  reads: 'getSupervisorSiteDiary',
  async open() {
    const { removeRecord } = await import('#/sitediary/removeRecord')
    const { identifier, shown } = await openDiary(make())
    const [record] = shown.supervisorSiteDiary![list]!
    return () => removeRecord(identifier, list, record!, { draft: 'form', signers: [], seen: null })
  },
  change,
  forestall: signDiary,
  isDecided: () => !isThere(),
  looksAgain: true,
})
const idOf = (type: string, table: { all(): { id: number }[] }) => encodeGlobalId(type, table.all()[0]!.id)!
const diaryItem = () =>
  worker.work.materialTransactions.find(({ siteDiaryId }) => siteDiaryId === siteDiary()?.id)

let itemId = 0
let formId = 0

const staffOfToday = () => worker.work.allocations.where(({ shiftId }) => shiftId === shiftOfToday().id)

/** The older diaries of orders: what somebody has signed, to be signed again. */
const orderDiary = () =>
  worker.work.diaries.find(({ orderId, submission }) => orderId === 4101 && !!submission)!
const hoursOfOrderDiary = () =>
  worker.work.timesheets.where(({ siteDiaryId }) => siteDiaryId === orderDiary().id)
let signedAt: string | undefined

const rows: Record<DecisionName, DecisionRow> = {
  noteDeletion: diaryRecord(
    'notes',
    () => ({ addNotes: [{ description: 'Gate 1' }] }),
    () => siteDiary()!.notes.length > 0,
    () =>
      worker.work.diaries.change(siteDiary()!.id, {
        notes: siteDiary()!.notes.map((note) => ({ ...note, description: 'Gate 1 is shut' })),
      }),
  ),
  progressDeletion: diaryRecord(
    'orderActivityActuals',
    () => ({
      addOrderActivityActuals: [
        { activityId: idOf('Activity', worker.work.activities), amount: 6, comment: '' },
      ],
    }),
    () => siteDiary()!.progress.length > 0,
    () =>
      worker.work.diaries.change(siteDiary()!.id, {
        progress: siteDiary()!.progress.map((entry) => ({ ...entry, amount: 60 })),
      }),
  ),
  diaryItemDeletion: diaryRecord(
    'materialTransactions',
    () => ({
      addMaterialTransactions: [
        { materialId: idOf('Material', worker.work.materials), quantity: 6, rate: 2, comments: '' },
      ],
    }),
    () => !!diaryItem(),
    () => worker.work.materialTransactions.change(diaryItem()!.id, { comments: 'Late' }),
  ),
  chargeableItemDeletion: {
    userId: SAM,
    reads: 'getMaterialTransactions',
    async open(app) {
      itemId = worker.work.materialTransactions.all()[0]!.id
      const shown = (await app.getMaterialTransaction(itemId, { isNewest: true }))!
      const { deleteItem } = await import('#/chargeable-items/deleteChargeableItem')
      return () => deleteItem(shown)
    },
    change: () => worker.work.materialTransactions.change(itemId, { comments: 'Late' }),
    isDecided: () => !worker.work.materialTransactions.get(itemId),
  },
  formDeletion: {
    reads: 'getFormResults',
    prepare: () => (formId = 0),
    async open(app) {
      const unfinished = samples.formResult({ in_progress: true }) as never
      formId ||= Number((await app.createFormResult(unfinished)).body!.data.id)
      const shown = (await app.getFormResult(formId, { isNewest: true }))!
      const { deleteForm } = await import('#/forms/lists/askToDelete')
      return () => deleteForm(shown)
    },
    change: () => worker.work.formResults.change(formId!, { modifiedBy: SAM }),
    forestall: () => worker.work.formResults.change(formId!, { inProgress: false }),
    isDecided: () => !worker.work.formResults.get(formId!),
  },
  olderLeaveDeletion: {
    reads: 'getLeaveRequestList',
    prepare: addLeave,
    async open(app) {
      const shown = (await app.getLeaveRequestList())!.find(({ id }) => id === newestLeave().id)!
      const { deleteLeave } = await import('#/profile/availability/deleteLeave')
      return () => deleteLeave(shown)
    },
    change: () => worker.work.leaveRequests.change(newestLeave().id, { endAt: '2031-01-01T23:59:59+00:00' }),
    isDecided: () => newestLeave().status === 'CANCELLED',
  },
  staff: {
    userId: SAM,
    reads: 'getShiftDetails',
    async open() {
      const { readStaff, saveStaff } = await import('#/orders/staffing/saveAllocations')
      const { savedRow, stagedRow } = await import('#/orders/staffing/AllocationRow')
      const shiftId = encodeGlobalId('Shift', shiftOfToday().id)!
      const shown = (await readStaff(shiftId)).map(savedRow)
      const additions = [stagedRow({ worker: { id: CALLUM, name: 'Callum', picture: null } })]
      const edit = { shown, additions, areAll: true, removals: [], draft: 'form', onRemoved: () => {} }
      return () => saveStaff(shiftId, edit)
    },
    change: () => worker.work.allocations.add({ ...staffOfToday()[0]!, userId: NOAH }),
    isDecided: () => staffOfToday().some(({ userId }) => userId === CALLUM),
  },
  olderApproval: {
    ...hours,
    userId: SAM,
    reads: 'getSupervisorTimesheets',
    async open(app) {
      const seen = await seenOlder(app, true)
      const { approveSeen } = await import('#/timesheets/legacy/decisions')
      return () => approveSeen(seen)
    },
    forestall: undefined,
    isDecided: () => hours.there().isApproved,
  },
  olderSignature: {
    ...hours,
    reads: 'getTimesheets',
    async open(app) {
      const seen = await seenOlder(app, false)
      const { signSeen } = await import('#/timesheets/legacy/decisions')
      return () => signSeen(seen, null, { signature: btoa('ink'), name: signatures.signatureName })
    },
    forestall: () =>
      worker.work.timesheets.change(hours.there().id, { signature: 'ink.png', signatureName: 'Sam' }),
  },
  orderDiary: {
    userId: SAM,
    prepare: () =>
      hoursOfOrderDiary().forEach(({ id }) => worker.work.timesheets.change(id, { isApproved: false })),
    reads: 'getSiteDiaryData',
    async open({ SiteDiaryProgressStore }) {
      const { SiteDiaryStore } = await import('#/sitediary-orders/models/SiteDiaryStore')
      const { loadSiteDiary } = await import('#/sitediary-orders/loading/loadSiteDiary')
      const { id, submission } = orderDiary()
      signedAt = submission!.at
      await SiteDiaryProgressStore.initialise()
      await loadSiteDiary(String(id))
      const ink = { supervisorName: 'Sam', supervisorSignature: signatures.signature }
      SiteDiaryStore.setSummary({ signature: { ...ink, clientName: '', clientSignature: null } })
      return () => signShownDiary()
    },
    change: () => worker.work.diaries.change(orderDiary().id, { manualWeather: 'Hail' }),
    forestall: () => worker.work.timesheets.change(hoursOfOrderDiary()[0]!.id, { isApproved: true }),
    isDecided: () => orderDiary().submission!.at !== signedAt,
    looksAgain: true,
  },
  orderStatus: {
    userId: SAM,
    prepare: () => worker.work.orders.change(order().id, { status: 'CONFIRMED' }),
    reads: 'getOrders',
    async open(app) {
      const shown = (await app.getOrder(order().id, { isNewest: true }))!
      const statuses = await app.getOrderStatuses()
      const { changeOrderStatus } = await import('#/myitems/orders/changeOrderStatus')
      return () =>
        changeOrderStatus(
          shown,
          statuses!.find(({ name }) => name === 'completed')!,
        )
    },
    change: () => worker.work.orders.change(order().id, { status: 'IN_PROGRESS' }),
    isDecided: () => order().status === 'COMPLETED',
  },
  leaveCancellation: {
    reads: 'getLeaveRequest',
    prepare: addLeave,
    async open() {
      const { readAnew } = await import('#/data/dashboard/readAnew')
      const { getLeaveRequest } = await import('#/data/dashboard/documents')
      const { cancelLeave } = await import('#/profile/leave/cancelLeave')
      const id = encodeGlobalId('LeaveRequest', newestLeave().id)!
      const { leaveRequest } = await readAnew(getLeaveRequest, { id })
      return () => cancelLeave(leaveRequest!)
    },
    change: () => worker.work.leaveRequests.change(newestLeave().id, { status: 'APPROVED' }),
    isDecided: () => newestLeave().status === 'CANCELLED',
    looksAgain: true,
  },
  leavePhoto: {
    reads: 'getLeaveRequest',
    prepare: () => worker.work.leaveRequests.change(addLeave().id, { attachment: 'demo/leave/phone.png' }),
    async open() {
      const { readAnew } = await import('#/data/dashboard/readAnew')
      const { getLeaveRequest } = await import('#/data/dashboard/documents')
      const { changePhoto } = await import('#/profile/leave/changePhoto')
      const id = encodeGlobalId('LeaveRequest', newestLeave().id)!
      const { leaveRequest } = await readAnew(getLeaveRequest, { id })
      return () => changePhoto(leaveRequest!, '')
    },
    change: () => worker.work.leaveRequests.change(newestLeave().id, { attachment: 'demo/leave/tablet.png' }),
    isDecided: () => !newestLeave().attachment,
    looksAgain: true,
  },
  pushedShifts: {
    userId: SAM,
    reads: 'getOrderShifts',
    async open() {
      const { readAnew } = await import('#/data/dashboard/readAnew')
      const { getOrderShifts } = await import('#/data/dashboard/documents')
      const { pushShifts } = await import('#/orders/shifts/pushShifts')
      orderEnd = order().endAt
      const { order: planned, shifts } = await readAnew(getOrderShifts, { orderDbId: order().id })
      const push = { id: planned!.id, dbId: order().id, shown: shifts! }
      return async () => ({ success: (await pushShifts(push)) === 'done' })
    },
    change: () => worker.work.shifts.add({ ...shiftOfToday(), description: 'One more' }),
    isDecided: () => order().endAt !== orderEnd,
  },
  reviewedTimesheets: {
    ...hours,
    reads: 'getWorkerDayByDate',
    async open(app) {
      const id = await hours.read(app)
      const { submitReviewedTimesheets } = await import('#/dailylog/review/submitReviewedTimesheets')
      const { readTimesheetOrThrow } = await import('#/timesheets/record/timesheet')
      const listed = [readTimesheetOrThrow(id)]
      return () => submitReviewedTimesheets(listed, signatures)
    },
  },
  timesheet: {
    ...hours,
    async open(app) {
      const id = await hours.read(app)
      const { beginEditing, editIdOf } = await import('#/timesheets/editing')
      const { sendEdited } = await import('#/timesheets/sending/sendEdited')
      const { refreshTimesheet, updateDailyLogTimesheet } = await import('#/timesheets/sending/saving')
      const { readTimesheetOrThrow } = await import('#/timesheets/record/timesheet')
      beginEditing(id)
      const signed = readTimesheetOrThrow(editIdOf(id))
      const refresh = () => refreshTimesheet(id)
      return () => sendEdited(id, { refresh, send: () => updateDailyLogTimesheet(id, signatures), signed })
    },
  },
  siteDiarySignatures: {
    userId: SAM,
    reads: 'getSupervisorSiteDiary',
    async open() {
      const { contentOf } = await import('#/sitediary/diaryContent')
      const { submitSiteDiary } = await import('#/sitediary/signoff/submitSiteDiary')
      const { identifier, shown } = await openDiary()
      const signOff = { signatures: { signature: 'data:1' }, weather: [], emails: [] }
      return () => submitSiteDiary(identifier, { ...signOff, shown: contentOf(shown) }, 'form')
    },
    change: changeDiary,
    forestall: signDiary,
    isDecided: () => siteDiary()?.submission?.userId === SAM,
    looksAgain: true,
  },
  siteDiaryDeletion: {
    userId: SAM,
    reads: 'getSupervisorSiteDiary',
    async open() {
      const { deleteSiteDiary, seenIn } = await import('#/sitediary/overview/askToDelete')
      const { identifier, shown } = await openDiary()
      return () => deleteSiteDiary(identifier, shown.supervisorSiteDiary!.id, seenIn(shown))
    },
    change: changeDiary,
    forestall: signDiary,
    isDecided: () => !siteDiary(),
    looksAgain: true,
  },
}

beforeEach(() => void vi.spyOn(console, 'error').mockReturnValue())

describe.each(Object.entries(rows))('%s', (_name, row) => {
  const open = () => {
    row.prepare?.()
    return worker.open({ person: { tenantId: 'ridgeline', userId: row.userId ?? MIA } })
  }

  test('what somebody else has changed meanwhile is seen before it is decided', async () => {
    const app = await open()
    const tap = await row.open(app)
    row.change()
    expect(await tap()).toMatchObject({ success: false })
    expect(row.isDecided()).toBe(false)
    const tapAgain = await row.open(app)
    expect(await tapAgain()).toMatchObject({ success: true })
    expect(row.isDecided()).toBe(true)
  })

  test.runIf(row.forestall)('what somebody else has decided first stays so', async () => {
    const tap = await row.open(await open())
    row.forestall!()
    expect(await tap()).toMatchObject({ success: false })
    expect(row.isDecided()).toBe(false)
  })

  test.runIf(row.looksAgain)(
    'what others write while a request is lost is seen before it goes out again',
    async () => {
      const app = await open()
      const tap = await row.open(app)
      app.waitForAnswers()
      const reach = fetch
      vi.stubGlobal('fetch', async (...request: Parameters<typeof fetch>) => {
        if (!String(request[1]?.body).includes('mutation ')) return reach(...request)
        vi.stubGlobal('fetch', reach)
        row.change()
        throw new TypeError('Failed to fetch')
      })
      expect(await tap()).toMatchObject({ success: false })
      expect([fetch === reach, row.isDecided()]).toEqual([true, false])
    },
  )

  test.runIf(row.reads)('nothing is decided while nobody can tell what there is', async () => {
    const tap = await row.open(await open())
    worker.platform.fail({ operation: row.reads!, status: 503 })
    expect(await tap()).toMatchObject({ success: false })
    expect(row.isDecided()).toBe(false)
    worker.platform.recover()
    expect(await tap()).toMatchObject({ success: true })
    expect(row.isDecided()).toBe(true)
  })
})
