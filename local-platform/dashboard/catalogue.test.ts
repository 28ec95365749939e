// @vitest-environment node
import type { OperationVariables } from '@apollo/client'
import type { DocumentNode } from 'graphql'
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import * as operations from '#/data/dashboard/generated/operations'
import { startPlatform, type RunningPlatform } from '../index'
import type { Work } from '../world'
import { allocationsOf } from '../world/orders'
import { staffOf } from '../world/shifts'
import { dayOf } from '../world/times'
import { appOf } from './appOf'
import { globalId } from './ids'

const documents: Record<string, DocumentNode> = { ...operations }
const MIA = 11
const SAM = 12

let platform: RunningPlatform
let work: Work

beforeAll(async () => {
  platform = await startPlatform({ port: 0, builtAppFolder: false })
})
afterAll(() => platform.close())
beforeEach(() => {
  platform.reset()
  work = platform.world.of('ridgeline')
})

const today = () => work.today()
const day = (offset: number) => work.now().plus({ days: offset }).toISODate()!
const order = () => work.orders.all()[0]
const orderId = () => globalId('Order', order().id)
const siteDiaryIdentifier = (offset = -1) => ({ orderId: orderId(), date: day(offset) })
const now = () => work.now().toISO()
const at = (hour: number) => ({
  startAt: work.now().set({ hour, minute: 0 }).toISO()!,
  endAt: work
    .now()
    .set({ hour: hour + 1, minute: 0 })
    .toISO()!,
})
const own = (status: string, date = today()) =>
  work.allocations.find(
    (one) =>
      one.userId === MIA && one.status === status && dayOf(work.shifts.need(one.shiftId).startAt) === date,
  )!
const finished = () =>
  work.timesheets.find(
    ({ userId, completedAt, allocationId }) =>
      userId === MIA && !completedAt && Boolean(work.allocations.get(allocationId)?.checkOut),
  )!
const nextShift = () => work.shifts.find(({ startAt }) => dayOf(startAt) === day(2))!
const range = () => {
  const { orderRoleId, startAt, endAt } = nextShift()
  return { orderRoleId, shiftDateTimeRanges: [{ start: startAt.slice(0, 19), end: endAt.slice(0, 19) }] }
}
const upload = () => {
  const { path } = platform.storage.upload('ridgeline/test', 'photo.png')
  platform.storage.put(path, { type: 'image/png', bytes: Buffer.from('picture') })
  return path
}
const signed = () => ({ signature: 'data:image/png;base64,AA==', signatureName: 'Mia', submittedAt: now() })

type Sent = [name: keyof typeof operations, variables?: () => OperationVariables, userId?: number]

const queries: Sent[] = [
  ['getDailyLog', () => ({ startAt: day(-7), endAt: day(7) })],
  ['getPayableHours', () => ({ startAt: day(-7), endAt: day(7) })],
  ['getWorkerDayByDate', () => ({ date: today() })],
  ['getPlaces', () => ({ date: today() })],
  ['getSavedTimesheets', () => ({ date: today() })],
  ['getDailyWorkerHours', () => ({ startAt: day(-4) })],
  ['getWorkerCalendarByDateRange', () => ({ startDate: day(-30), endDate: day(30) })],
  ['getTrackingAllocationById', () => ({ id: globalId('TrackingAllocation', own('confirmed').id) })],
  ['getFormsOfAllocation', () => ({ id: globalId('TrackingAllocation', own('confirmed').id) })],
  ['getCaptureDocket', () => ({ id: globalId('CapturedDocket', work.capturedDockets.all()[0].id) })],
  [
    'getNearbySites',
    () => ({
      first: 2,
      input: {
        distanceLessThan: 2000,
        orderBy: 'ASC_DISTANCE',
        fromCoordinates: { latitude: -27.3875, longitude: 152.9785 },
      },
    }),
  ],
  ['getOrderAttachment', () => ({ id: globalId('OrderAttachment', order().attachments[0].id) })],
  [
    'getOrderProjectDocument',
    () => ({
      orderId: orderId(),
      projectDocumentId: globalId('ProjectDocument', work.projects.all()[0].documents[0].id),
    }),
  ],
  ['getOrderMessages', () => ({ orderId: order().id })],
  ['supervisorShifts', () => ({ date: day(-1) }), SAM],
  ['supervisorOrdersByDate', () => ({ date: today(), search: 'bridge' }), SAM],
  [
    'getSupervisorSiteDiary',
    () => ({
      siteDiaryIdentifier: siteDiaryIdentifier(-3),
      oneDayBefore: day(-4),
      includeAssetTrackingAllocations: true,
    }),
    SAM,
  ],
  [
    'getSupervisorSiteDiary',
    () => ({ siteDiaryIdentifier: siteDiaryIdentifier(-1), oneDayBefore: day(-2) }),
    SAM,
  ],
  ['getOrderProgress', () => ({ orderId: orderId(), progressAsOf: today() }), SAM],
  ['getOrderQuantities', () => ({ dbId: order().id, date: today() }), SAM],
  ['getSiteDiary', () => ({ id: work.diaries.all()[0].id, date: today() }), SAM],
  ['getOrderShifts', () => ({ orderDbId: order().id }), SAM],
  [
    'getShiftDetails',
    () => ({
      shiftId: work.shifts.find(({ id }) => staffOf(work, id).length > 1)!.id,
      allocationsFirst: 25,
    }),
    SAM,
  ],
  ['recommendedWorkersForShift', () => ({ ...range(), first: 25 }), SAM],
  [
    'recommendedAssetsForShift',
    () => ({
      ...range(),
      orderRoleId: work.orderRoles.find(({ roleId }) => work.roles.need(roleId).requires === 'ASSETS')!.id,
    }),
    SAM,
  ],
  ['otherWorkers', () => ({ excludeWorkerIds: [MIA], first: 2 }), SAM],
  ['otherAssets', () => ({ excludeAssetIds: [201], first: 25 }), SAM],
  [
    'getAllocationDetails',
    () => ({
      id: globalId(
        'PlanningAllocation',
        work.allocations.where(({ userId, assetId }) => userId !== null && assetId !== null)[0].id,
      ),
    }),
    SAM,
  ],
  ['workerOrdersByDate', () => ({ date: today(), first: 25 })],
  ['workerOrderShifts', () => ({ orderId: globalId('Order', work.orders.all()[2].id), first: 25 })],
  ['workerLeaveRequests', () => ({ timeFilter: 'PREVIOUS', first: 25 })],
  ['leaveRequestTypes', () => ({ first: 25 })],
  [
    'getLeaveRequest',
    () => ({
      id: globalId('LeaveRequest', work.leaveRequests.find(({ status }) => status === 'DECLINED')!.id),
    }),
  ],
  ['activityChanges'],
  ['allowanceChanges'],
  ['assetChanges'],
  ['formChanges'],
  ['workerRoleChanges'],
  ['siteChanges'],
  ['getMaterials', () => ({ search: 'concrete', first: 25 })],
  ['getSuppliers', () => ({ first: 25 })],
  ['workers', () => ({ search: 'noah', first: 25 })],
  ['getMyWorkerDetails', () => ({ id: globalId('WorkerV2', SAM) }), SAM],
]

const mutations: Sent[] = [
  ['requestPasswordReset', () => ({ clientId: 'ridgeline', username: 'mia' })],
  ['confirmDailyLogTrackingAllocation', () => ({ id: String(own('pending').id) })],
  ['declineDailyLogTrackingAllocation', () => ({ id: String(own('pending').id) })],
  [
    'saveDailyLogTimesheet',
    () => ({
      input: {
        date: today(),
        workerId: MIA,
        allocationId: globalId('TrackingAllocation', own('confirmed').id),
        activityTimes: [{ activityId: globalId('Activity', 101), timeRange: at(7) }],
        checkedInAt: work.shifts.need(own('confirmed').shiftId).startAt.slice(0, 19),
        timezone: work.timeZone,
      },
    }),
  ],
  [
    'updateDailyLogTimesheet',
    () => ({
      timesheetId: finished().id,
      input: {
        comments: 'Late truck',
        capturedDocket: { docketDetails: { number: '7', filePath: upload() } },
      },
    }),
  ],
  ['submitDailyLogTimesheets', () => ({ timesheetIds: [finished().id], input: signed() })],
  [
    'saveSiteDiary',
    () => ({
      siteDiaryIdentifier: siteDiaryIdentifier(0),
      input: {
        addNotes: [{ description: 'Rain from ten', attachment: upload() }],
        addOrderActivityActuals: [{ activityId: 101, amount: 4, addImages: [upload()] }],
        addMaterialTransactions: [{ materialId: 401, quantity: 2, docketNumber: 'A1' }],
        addTimesheets: [
          {
            date: today(),
            workerId: 13,
            clientId: 301,
            projectId: 501,
            workerRoleId: 251,
            activityTimes: [],
          },
        ],
        quantity: { amount: 12 },
        manualWeather: 'RAINY',
        additionalQuestions: { answers: '[]', questions: '{}' },
      },
    }),
    SAM,
  ],
  [
    'submitSiteDiary',
    () => ({
      siteDiaryIdentifier: siteDiaryIdentifier(),
      completedAt: now(),
      supervisorSignature: 'data:image/png;base64,AA==',
      weather: [{ measuredAt: '2026-01-05T01:00:00.000Z', temperatureDegreesC: 21 }],
      emails: ['client@example.org'],
    }),
    SAM,
  ],
  ['deleteSD', () => ({ siteDiaryId: globalId('SiteDiary', work.diaries.all()[0].id) }), SAM],
  ['initialiseSiteDiaryEntry', () => ({ date: today(), orderDbId: order().id }), SAM],
  [
    'SiteDiaryActualQuantities',
    () => ({
      input: { amount: 3, addImages: [upload()] },
      siteDiaryIdentifier: { orderDbId: order().id, date: today() },
    }),
    SAM,
  ],
  ['makeUploadUrl', () => ({ uploadType: 'siteDiaryQuantity', fileName: 'a.png', mimeType: 'image/png' })],
  [
    'addOrderMessage',
    () => ({
      input: { identifier: order().id, comment: 'Here', attachment: upload(), displayInMobile: true },
    }),
  ],
  ['pushOrderShifts', () => ({ orderId: orderId(), pushDate: today() }), SAM],
  [
    'allocateResources',
    () => ({
      input: {
        shiftId: String(nextShift().id),
        resources: [{ workerId: '15', assetId: 201 }, { assetId: 202 }],
      },
    }),
    SAM,
  ],
  ['deleteMultipleAllocations', () => ({ ids: [own('pending').id] }), SAM],
  [
    'workerRequestShift',
    () => ({
      shiftId: work.shifts.find(
        ({ id, startAt }) => dayOf(startAt) > today() && !allocationsOf(work, id).length,
      )!.id,
    }),
  ],
  [
    'addWorkerLeaveRequest',
    () => ({
      input: {
        workerId: globalId('WorkerV2', MIA),
        leaveTypeId: globalId('LeaveRequestType', 471),
        startAt: `${day(90)}T00:00:00Z`,
        endAt: `${day(90)}T23:59:59Z`,
      },
    }),
  ],
  [
    'editLeaveRequest',
    () => ({
      id: globalId('LeaveRequest', work.leaveRequests.all()[0].id),
      input: { attachmentPath: upload() },
    }),
  ],
  ['cancelWorkerLeaveRequest', () => ({ id: globalId('LeaveRequest', work.leaveRequests.all()[0].id) })],
]

/** Answered on the device */
const neverSent =
  /^(get(Activities|Allowances|Assets|Forms|WorkerRoles|Sites|ProjectActivities|ActivitiesWithUnitOfMeasure|DefaultActivity|SystemBreakActivity|PendingSubmissionTimesheets|InProgressTimesheetById|SupervisorTimesheetById|SigningState|RunningWork|MyDay|DailyLogFeeds)|\w+Cache)$/

test('every document that the app sends is in the tables below', () => {
  const sent = Object.keys(documents).filter((name) => !neverSent.test(name))
  expect([...new Set([...queries, ...mutations].map(([name]) => name))].sort()).toEqual(sent.sort())
})

const seen = new Map<string, boolean>()

/** Notes which fields ever held something. */
function look(value: unknown) {
  if (Array.isArray(value)) return value.forEach(look)
  if (typeof value !== 'object' || value === null) return
  const { __typename: type, ...fields } = value as Record<string, unknown>
  for (const [name, content] of Object.entries(fields)) {
    const key = `${type}.${name}`
    seen.set(key, seen.get(key) || (content !== null && content !== undefined))
    look(content)
  }
}

test.each([...queries, ...mutations])('%s is answered', async (name, variables, userId = MIA) => {
  const { data, errors } = await appOf(platform, userId)(documents[name], variables?.() ?? {})
  expect(errors).toBeUndefined()
  for (const [field, value] of Object.entries(data!)) expect(value, field).toBeTruthy()
  look(data)
})

test('no field of the catalogue stays empty everywhere', () => {
  const empty = [...seen].filter(([, isFilled]) => !isFilled).map(([name]) => name)
  expect(empty).toEqual([])
})
