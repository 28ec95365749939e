// @vitest-environment node
import { DateTime } from 'luxon'
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { startPlatform, type RunningPlatform } from '../../../../local-platform'
import { openApp, type RunningApp } from '#/testing/appOnPlatform'

/**
 * The user who is signed in throughout. The helpers below look for records of this id, so that
 * reads made in this user's name have something to find.
 */
const SAM = 12
let platform: RunningPlatform
let app: RunningApp
/**
 * Only the type is taken here. The module itself is loaded in `beforeAll`, once the app is open.
 */
let reads: typeof import('./index')
/** The app's way to the platform. */
let reach: typeof fetch

// The order matters: the app needs a running platform, and the reads need a signed-in user. Port 0
// lets the system pick a free port, so that runs side by side don't collide.
beforeAll(async () => {
  platform = await startPlatform({ port: 0, builtAppFolder: false })
  app = await openApp(platform, true, { tenantId: 'ridgeline', userId: SAM })
  await app.signIn()
  // Taken after `openApp`, so that it is the `fetch` in force for the opened app. `beforeEach`
  // puts it back before each test.
  reach = fetch
  // This docket and the first leave request are handed to `SAM`, so that the plain calls for
  // dockets and leave find something of the user's own.
  work().digitalDockets.change(66001, { createdBy: SAM })
  work().leaveRequests.change(work().leaveRequests.all()[0]!.id, { userId: SAM })
  // Imported dynamically because a static import would be evaluated before `beforeAll` has opened
  // the app and signed in.
  reads = await import('./index')
})
// In the reverse order of the start: the app goes before the platform that it talks to.
afterAll(async () => {
  app.close()
  await platform.close()
})
// The spy keeps `console.error` quiet and records what is passed to it, which the test of all the
// reads checks at its end.
beforeEach(() => {
  vi.stubGlobal('fetch', reach)
  vi.spyOn(console, 'error').mockReturnValue()
})

/**
 * A function, since `platform` has no value until `beforeAll` has run. The helpers below are
 * functions for the same reason, and each call sees the data as it is by then.
 */
const work = () => platform.world.of('ridgeline')
/**
 * The first allocation of the user. The `!` here and in the other helpers means that demo data
 * without such a record ends the test with a TypeError, not with an empty result.
 */
const shift = () => work().allocations.find(({ userId }) => userId === SAM)!.id
const aFormResult = () => work().formResults.find(({ createdBy }) => createdBy === SAM)!.id
/** One that works. */
const asset = () => work().allocations.find(({ assetId }) => assetId !== null)!.assetId!
/**
 * A held qualification carries only the id of its qualification, so the kind, 'competency' or
 * 'induction', is looked up there.
 */
const heldBySam = (kind: string) =>
  work().heldQualifications.find(
    ({ userId, qualificationId }) =>
      userId === SAM && work().qualifications.need(qualificationId).kind === kind,
  )!.id
const today = DateTime.now().toISODate()
/** Of a shift on which the crew has some. */
const usedAssets = () => {
  // Puts asset 201 on the user's first shift, so that there is one to list whatever the demo data
  // holds. The change isn't undone and stays for the tests that follow. The date is the moment at
  // which that shift starts.
  const { allocations, shifts } = work()
  const { id, shiftId } = allocations.find(({ userId }) => userId === SAM)!
  allocations.change(id, { assetId: 201 })
  return { allocation_id: id, date: shifts.need(shiftId).startAt }
}
/**
 * These bounds have a time in them, so the form reads only format them. Bare days, which are
 * stretched to the end of the day, have a test of their own further down.
 */
const dateRange = [`${today}T00:00:00`, `${today}T23:59:59`] as const
/**
 * Reaches from sixty days back up to the moment of the call.
 */
const lastMonths = () => ({
  datetimeRanges: [
    {
      startDatetime: DateTime.now().minus({ days: 60 }).toISO(),
      endDatetime: DateTime.now().toISO(),
      userId: 11,
    },
  ],
  userIds: [SAM],
})
/**
 * One search with paging, for the lists that take both. Page 1 of five rows may well be empty,
 * which the full calls allow.
 */
const search = { query: 'a', page: 1, limit: 5 }

/**
 * Wrapped in a function because the table is built while the tests are collected, before
 * `beforeAll`: `shift()` or `work()` called directly in it would fail for want of a platform.
 */
type Call = () => unknown
/**
 * The names of the exports that are functions returning a promise; other exports turn into never
 * and drop out. `calls` is a Record over these names, so a new read without an entry there fails
 * the type check.
 */
type Read = Exclude<
  {
    /**
     * Parameters of type never let a function match whatever it takes, since parameters are
     * compared the other way round.
     */
    [Name in keyof typeof reads]: (typeof reads)[Name] extends (...given: never) => Promise<unknown>
      ? Name
      : never
  }[keyof typeof reads],
  undefined
>

/**
 * Each read once so that it finds something, which proves its fields, and once with all its conditions: the platform
 * refuses what it doesn't know.
 */
const calls: Record<Read, [Call, Call?]> = {
  getAllocation: [() => reads.getAllocation(shift())],
  getAllocationSubjects: [() => reads.getAllocationSubjects(shift())],
  getAllocationMyTeam: [() => reads.getAllocationMyTeam(shift())],
  getAllocationList: [() => reads.getAllocationList({ from: today, to: today })],
  getAllocations: [() => reads.getAllocations()],
  getTeamAllocation: [() => reads.getTeamAllocation(shift())],
  getAllocationAssetList: [() => reads.getAllocationAssetList(usedAssets())],
  getTeamAllocationAssetList: [() => reads.getTeamAllocationAssetList(usedAssets())],
  getProjectDocuments: [() => reads.getProjectDocuments({ projectId: 501 })],
  getFutureAllocationList: [() => reads.getFutureAllocationList()],
  getAllocationFormResultList: [
    () =>
      reads.getAllocationFormResultList({
        allocationId: work().formResults.find(
          ({ allocationId, createdBy }) => createdBy === SAM && allocationId !== null,
        )!.allocationId!,
      }),
    () => reads.getAllocationFormResultList({ allocationId: shift(), inProgress: false }),
  ],
  getAssetAllocationList: [() => reads.getAssetAllocationList({ assetId: asset() })],
  getWorkerAllocationList: [
    () => reads.getWorkerAllocationList({ userId: 11, showPast: false }),
    () => reads.getWorkerAllocationList({ userId: 11, showPast: true }),
  ],
  getCrewAllocationList: [
    () => reads.getCrewAllocationList({ date: today }),
    () =>
      reads.getCrewAllocationList({ date: today, clientId: 301, projectId: 501, taskId: 251, userId: SAM }),
  ],
  getOrderAllocations: [() => reads.getOrderAllocations({ orderId: 4101, date: today })],
  getOrderAllocationsAnew: [() => reads.getOrderAllocationsAnew(4101, today)],
  readSiteDiaryAnew: [
    () => reads.readSiteDiaryAnew(work().diaries.find(({ submission }) => !!submission)!.id),
  ],
  findSiteDiary: [
    () => {
      // A diary with a submission supplies the order and the day, so the search by these two has a
      // known match.
      const { orderId, date } = work().diaries.find(({ submission }) => !!submission)!
      return reads.findSiteDiary(orderId, date)
    },
  ],
  getOrderAllocationList: [() => reads.getOrderAllocationList({ orderId: 4101, date: today })],
  getForm: [() => reads.getForm(601)],
  getFormList: [() => reads.getFormList(), () => reads.getFormList({ title: 'a', page: 1 })],
  getFormResult: [() => reads.getFormResult(aFormResult())],
  getAssetFormResult: [() => reads.getAssetFormResult(aFormResult())],
  getTeamFormResult: [() => reads.getTeamFormResult(aFormResult())],
  getSavedFormList: [() => reads.getSavedFormList({ ids: [603, 605] })],
  getFormResultList: [
    () => reads.getFormResultList(),
    () =>
      reads.getFormResultList({
        order_id: 4101,
        created_by_id: SAM,
        allocation_id: shift(),
        form_id: 601,
        order_task_date: { order_task_id: '5101', order_task_date: today },
        inProgress: false,
        form_title: 'a',
        dateRange,
        page: 1,
        limit: 5,
        extra: true,
      }),
  ],
  getAssetFormResultsList: [
    () => reads.getAssetFormResultsList({ assetId: asset() }),
    () => reads.getAssetFormResultsList({ assetId: asset(), formId: 601, dateRange }),
  ],
  getTeamFormResultsList: [
    () => reads.getTeamFormResultsList({ userId: 11 }),
    () => reads.getTeamFormResultsList({ userId: 11, formId: 601, dateRange }),
  ],
  getDigitalDocket: [() => reads.getDigitalDocket(66001)],
  getDigitalDocketList: [
    () => reads.getDigitalDocketList(),
    () =>
      reads.getDigitalDocketList({
        digital_docket_title: 'a',
        client: { id: 301 },
        project: { id: 501 },
        orderId: 4101,
        ids: [66001],
        docketTemplateId: 651,
        dateRange,
      }),
  ],
  getDigitalDocketTemplate: [() => reads.getDigitalDocketTemplate(651)],
  getDigitalDocketTemplateList: [
    () => reads.getDigitalDocketTemplateList(),
    () => reads.getDigitalDocketTemplateList({ title: 'a', page: 1, ids: [651] }),
  ],
  getTimesheet: [
    () => reads.getTimesheet(work().timesheets.find(({ userId }) => userId === SAM)!.id),
    () => reads.getTimesheet(work().timesheets.find(({ userId }) => userId !== SAM)!.id, true),
  ],
  getTimesheetList: [
    () => reads.getTimesheetList(),
    () =>
      reads.getTimesheetList({
        search: 'a',
        isSupervisor: true,
        date: today,
        clientId: 301,
        projectId: 501,
        userId: SAM,
        taskId: 251,
        from: today,
        to: today,
      }),
  ],
  getWorkerTimesheetList: [() => reads.getWorkerTimesheetList({ isSupervisor: true, userId: 11 })],
  getOverlappingActivities: [() => reads.getOverlappingActivities(lastMonths())],
  askOverlappingActivities: [() => reads.askOverlappingActivities(lastMonths())],
  getOrderList: [
    () => reads.getOrderList(),
    () => reads.getOrderList({ statusId: '2', projectId: 501, searchText: '4101', dateRange, limit: 5 }),
  ],
  getOrder: [() => reads.getOrder(4101)],
  getProjectLocation: [() => reads.getProjectLocation(501)],
  getOrderStatuses: [() => reads.getOrderStatuses()],
  getOrderTaskList: [
    () => reads.getOrderTaskList(),
    () => reads.getOrderTaskList({ order_id: 4101, name: 'a' }),
  ],
  getSiteDiaryDateList: [() => reads.getSiteDiaryDateList(false), () => reads.getSiteDiaryDateList(true)],
  getSiteDiaryList: [
    () => {
      // The day comes from a diary that has a submission, since today's need not have one and this
      // call leaves out those in progress.
      const { date } = work().diaries.find(({ submission }) => !!submission)!
      return reads.getSiteDiaryList({ date, includeInProgress: false })
    },
    () => reads.getSiteDiaryList({ date: today, includeInProgress: true }),
  ],
  getSupervisorOrderList: [
    () => reads.getSupervisorOrderList({ allocationsOnDate: today }, true),
    () => reads.getSupervisorOrderList({ allocationsOnDate: today, search: '41' }, false),
  ],
  getSiteDiaryWeather: [
    () => reads.getSiteDiaryWeather(work().diaries.find(({ weather }) => weather.length > 0)!.id),
  ],
  getSiteDiaryData: [() => reads.getSiteDiaryData(work().diaries.find(({ submission }) => !!submission)!.id)],
  getShiftWorkItems: [
    () => reads.getShiftWorkItems({ orderTaskShift: 5, search: 'a', loadExtraOptionsArgs: { limit: 5 } }),
  ],
  getProjectWorkItems: [
    () => reads.getProjectWorkItems({ projectId: 501 }),
    () => reads.getProjectWorkItems({ projectId: 501, search: 'a', loadExtraOptionsArgs: { limit: 5 } }),
  ],
  getJournalList: [
    () => reads.getJournalList({ module: 'orders' }),
    () =>
      reads.getJournalList({
        module: 'orders',
        identifier: 4101,
        limit: 5,
        range: { from: today, to: today },
      }),
  ],
  getMaterialList: [() => reads.getMaterialList(), () => reads.getMaterialList({ name: 'a' })],
  getSupplierList: [() => reads.getSupplierList(), () => reads.getSupplierList({ name: 'a' })],
  getMaterialTransaction: [() => reads.getMaterialTransaction(86001)],
  getMaterialTransactionList: [
    () => reads.getMaterialTransactionList({}),
    () => reads.getMaterialTransactionList({ order_task_id: '5101' }),
  ],
  getProfile: [() => reads.getProfile()],
  getContactList: [() => reads.getContactList(), () => reads.getContactList(search)],
  getTeamList: [() => reads.getTeamList(), () => reads.getTeamList(search)],
  getuserList: [() => reads.getuserList({ query: '' }), () => reads.getuserList({ query: 'a' })],
  getMissingCompetencyList: [
    () => reads.getMissingCompetencyList(),
    () => reads.getMissingCompetencyList({ name: 'a', page: 1, limit: 5, extra: true }),
  ],
  getMissingInductionList: [
    () => reads.getMissingInductionList(),
    () => reads.getMissingInductionList({ name: 'a' }),
  ],
  getTeamCompetencyList: [
    () => reads.getTeamCompetencyList({ userId: 11 }),
    () => reads.getTeamCompetencyList({ userId: 11, name: 'a' }),
  ],
  getTeamWorker: [() => reads.getTeamWorker(11)],
  getTeamInductionList: [
    () => reads.getTeamInductionList({ userId: 11 }),
    () => reads.getTeamInductionList({ userId: 11, name: 'a' }),
  ],
  getMyCompetency: [() => reads.getMyCompetency(heldBySam('competency'))],
  getMyInduction: [() => reads.getMyInduction(heldBySam('induction'))],
  getMyCompetencyList: [() => reads.getMyCompetencyList(), () => reads.getMyCompetencyList({ name: 'a' })],
  getMyInductionList: [() => reads.getMyInductionList(), () => reads.getMyInductionList({ name: 'a' })],
  getLeaveRequestList: [() => reads.getLeaveRequestList()],
  getLeaveTypeList: [() => reads.getLeaveTypeList(), () => reads.getLeaveTypeList({ name: 'a' })],
  getSettings: [() => reads.getSettings(), () => reads.getSettings({ name: 'mobile_offline' })],
  getActivityList: [() => reads.getActivityList(), () => reads.getActivityList({ name: 'a' })],
  getProjectActivityList: [
    () =>
      reads.getProjectActivityList({
        projectId: work().activities.find(({ projectIds }) => projectIds.length > 0)!.projectIds[0]!,
      }),
    () => reads.getProjectActivityList({ projectId: 501, name: 'a' }),
  ],
  findActivities: [() => reads.findActivities({ projectId: 501, name: 'a' })],
  fetchLegacyActivities: [() => reads.fetchLegacyActivities({ projectId: 501 })],
  getAllowanceList: [
    () => reads.getAllowanceList(),
    () => reads.getAllowanceList({ orderBySortOrder: true, search: 'a', limit: 5 }),
  ],
  getAsset: [() => reads.getAsset(201)],
  getAssetList: [() => reads.getAssetList(), () => reads.getAssetList(search)],
  getAssetDocumentList: [
    () => reads.getAssetDocumentList({ assetId: 201 }),
    () => reads.getAssetDocumentList({ assetId: 201, name: 'a' }),
  ],
  getDocumentList: [
    () => reads.getDocumentList(),
    () => reads.getDocumentList({ ...search, type: 'attachment' }),
  ],
  getTags: [() => reads.getTags(), () => reads.getTags({ childType: 'order', name: 'a' })],
}

/** The demo tenants have none of these. */
const empty: Read[] = ['getProjectWorkItems', 'getShiftWorkItems']

// Makes one test of each entry, with the name of the read as its title, so a failure points
// straight at the read. `full` is undefined for the reads with a single call.
test.each(Object.entries(calls) as [Read, [Call, Call?]][])('%s', async (name, [plain, full]) => {
  const found = await plain()
  // Only lists are counted, and those named in `empty` are exempt. For the rest, a list without
  // rows would prove nothing about the fields of a row.
  if (Array.isArray(found) && !empty.includes(name)) expect(found.length).toBeGreaterThan(0)
  // Null fails here, which is what a list read may give instead of rows. An empty array is truthy,
  // so the lists named in `empty` still have to answer.
  expect(found).toBeTruthy()
  // All the conditions together may match nothing. `[]` passes, so this checks that the query is
  // accepted, not what it finds.
  if (full) expect(await full()).toBeTruthy()
  // An error that was only logged fails the test as well, even if the read returned something.
  expect(vi.mocked(console.error).mock.calls).toEqual([])
})

// `toMatchObject` looks at the named fields only, so further ones don't disturb it.
test('a record has the fields that its type names, under the names that the screens read', async () => {
  const allocation = await reads.getAllocation(shift())
  // `forms` must equal those of the order's task, and the picture's address must ask for a width
  // of 64. The docket templates are compared as a whole list, so there must be exactly one.
  expect(allocation).toMatchObject({
    status: { name: expect.any(String) },
    order: { client: { digital_docket_templates: [{ title: 'Plant hire docket' }] } },
    user: { user_pic: expect.stringContaining('width=64') },
    forms: allocation!.order_task.forms,
  })
  // The list comes newest first, so this is the latest result. `modifiedTime` has to repeat
  // `modified_time`, which shows that `withModifiedTime` has run on the rows.
  const [result] = (await reads.getFormResultList())!
  expect(result).toMatchObject({ modifiedTime: result!.modified_time, is_locked: false })
})

test('a filter by days finds what was filled in on the last of them', async () => {
  // The id is taken out of the copy, so that `add` isn't handed one that is already in use.
  const { id: _, ...result } = work().formResults.find(({ createdBy }) => createdBy === SAM)!
  // Created at this very moment, hence after the midnight with which today begins.
  const { id } = work().formResults.add({ ...result, createdAt: DateTime.now().toISO() })
  // Both bounds are the same bare day. If the second stood for the start of that day, the range
  // would be a single instant and the new result would fall outside; stretched to 23:59:59.999 it
  // takes the result in.
  const found = await reads.getFormResultList({ dateRange: [today, today] })
  expect(found!.map((one) => one.id)).toContain(id)
})

test('older entries of a journal follow the last one that is shown', async () => {
  // With a limit of 1, the one entry that comes back stands for the last one shown on a screen.
  const newest = (await reads.getJournalList({ module: 'orders', limit: 1 }))![0]!
  // `dateAdded` holds seconds since the epoch. One second less puts the newest entry outside even
  // if the bound itself counts: for an entry at 1000 the range ends at 999.
  const to = DateTime.fromSeconds(Number(newest.dateAdded), { zone: 'utc' }).minus({ seconds: 1 })
  // Written in UTC and without an offset. There is no `from`, so the range is open towards the
  // past.
  const range = { to: to.toFormat("yyyy-MM-dd'T'HH:mm:ss") }
  const older = (await reads.getJournalList({ module: 'orders', range }))!
  expect(older.length).toBeGreaterThan(0)
  // The rows above prove that older entries come; this proves that the one already shown doesn't
  // come twice.
  expect(older.map(({ id }) => id)).not.toContain(newest.id)
})

test('a night shift is among the allocations of the day on which it begins', async () => {
  const { allocations, shifts } = work()
  const { id, shiftId } = allocations.find(({ userId }) => userId === SAM)!
  // `setZone` keeps the offset written in the shift's own time, so `startOf('day')` is midnight
  // there and not in the zone of the machine that runs the test.
  const day = DateTime.fromISO(shifts.need(shiftId).startAt, { setZone: true }).startOf('day')
  // Hours count from that midnight and may go past 24: 21 is nine in the evening, 29 is five in
  // the morning of the next day.
  const at = (hours: number) => day.plus({ hours }).toISO({ suppressMilliseconds: true })!
  // Kept so that the shift can be put back afterwards.
  const { startAt, endAt } = shifts.need(shiftId)
  // The shift now runs over midnight, from 21:00 to 05:00, and so touches two days.
  shifts.change(shiftId, { startAt: at(21), endAt: at(29) })
  // The list is asked for by order, so the order's id is read from the allocation first.
  const { order } = (await reads.getAllocation(id))!
  // Asks for the day on which the shift begins and for the day after, in this order, which
  // `Promise.all` keeps.
  const found = await Promise.all(
    [0, 1].map((days) =>
      reads.getOrderAllocationList({ orderId: order.id, date: day.plus({ days }).toISODate()! }),
    ),
  )
  // Put back before the check, so that a failed expectation doesn't leave the moved shift behind
  // for other tests.
  shifts.change(shiftId, { startAt, endAt })
  // Found on the first day and not on the second, although the shift still runs until five that
  // morning: the day of its start alone decides.
  expect(found.map((rows) => rows!.some((one) => one.id === id))).toEqual([true, false])
})
