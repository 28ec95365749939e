// @vitest-environment node
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import {
  activityChanges,
  addOrderMessage,
  addWorkerLeaveRequest,
  allocateResources,
  confirmDailyLogTrackingAllocation,
  declineDailyLogTrackingAllocation,
  deleteMultipleAllocations,
  getDailyLog,
  getOrderMessages,
  getShiftDetails,
  getSupervisorSiteDiary,
  getTrackingAllocationById,
  pushOrderShifts,
  saveDailyLogTimesheet,
  saveSiteDiary,
  SiteDiaryActualQuantities,
  submitDailyLogTimesheets,
  submitSiteDiary,
  updateDailyLogTimesheet,
  workerRequestShift,
  type AddTimesheetInput,
} from '#/data/dashboard/documents'
import { startPlatform, type RunningPlatform } from '../index'
import type { Work } from '../world'
import { shiftsOf } from '../world/orders'
import { appOf } from './appOf'
import { globalId } from './ids'

const MIA = 11
const SAM = 12
const NOAH = 13

let platform: RunningPlatform
let work: Work

beforeAll(async () => {
  platform = await startPlatform({ port: 0, builtAppFolder: false })
})
afterAll(() => platform.close())
// One running platform serves all tests, so each starts from a reset. `work` is fetched after it,
// so that the tests look into the world as it is now.
beforeEach(() => {
  platform.reset()
  work = platform.world.of('ridgeline')
})

/**
 * A function, because `work` is not set before the first `beforeEach`.
 */
const bridge = () => work.orders.all()[0]
const siteDiaryIdentifier = () => ({ orderId: globalId('Order', bridge().id), date: work.today() })
const signatures = (submittedAt: string) => ({ signature: 'data:,x', signatureName: 'Mia', submittedAt })

/** The confirmed allocation of today that has no timesheet yet */
const todays = (userId: number) =>
  work.allocations.find(({ userId: who, shiftId, status, checkIn }) => {
    const { startAt } = work.shifts.need(shiftId)
    // Times are texts that begin with their date, so the prefix picks today's shift. Once the
    // worker has checked in, the allocation no longer matches, and a second call finds nothing.
    return who === userId && !checkIn && status === 'confirmed' && startAt.startsWith(work.today())
  })!

/** What a device sends when its owner checks in: clock times without an offset, and the zone beside them. */
function checkInInput(userId: number): AddTimesheetInput {
  const { id, shiftId } = todays(userId)
  // The first 19 characters hold the date and the clock time to the second, as in "T07:00:00"; the
  // offset behind them is cut off.
  const checkedInAt = work.shifts.need(shiftId).startAt.slice(0, 19)
  // The activity starts and ends at the check-in, so no time has passed yet. Its range carries
  // +05:30, the offset of Asia/Kolkata, while `checkedInAt` has none and relies on the `timezone`
  // beside it.
  return {
    date: work.today(),
    workerId: userId,
    allocationId: globalId('TrackingAllocation', id),
    activityTimes: [
      {
        activityId: globalId('Activity', 101),
        timeRange: { startAt: `${checkedInAt}+05:30`, endAt: `${checkedInAt}+05:30` },
      },
    ],
    checkedInAt,
    timezone: 'Asia/Kolkata',
  }
}

// Follows one day through both roles: the worker checks in, checks out and signs, then the
// supervisor links the timesheet, submits the diary and changes it again. Each step needs what the
// one before it left.
test('a shift from check-in to the signed site diary', async () => {
  const mia = appOf(platform, MIA)
  const sam = appOf(platform, SAM)
  // Both values are taken out because later steps use them again; the request below puts them back
  // in.
  const { allocationId, checkedInAt, ...input } = checkInInput(MIA)
  const { data } = await mia(saveDailyLogTimesheet, { input: { ...input, allocationId, checkedInAt } })
  const { timesheetId } = data!.addTimesheet!.timesheet!

  // The times come back in the offset in which the device wrote them.
  const { data: day } = await mia(getTrackingAllocationById, { id: allocationId as string })
  expect(day!.trackingAllocation).toMatchObject({
    checkedInAt: `${checkedInAt}+05:30`,
    timesheetGlobalId: globalId('Timesheet', timesheetId!),
  })
  // Sent twice: refused while the timesheet runs, and accepted once it has a check-out.
  const sign = { timesheetIds: [String(timesheetId)], input: signatures(work.stamp()) }
  expect((await mia(submitDailyLogTimesheets, sign)).errors).toEqual([
    'This timesheet is still running: check out first',
  ])

  const checkedOutAt = `${work.today()}T23:50:00+05:30`
  // The second entry has minutes in place of a time range; its 30 come back below as
  // `breakMinutes`.
  const activityTimes = [
    { activityId: 101, timeRange: { startAt: `${checkedInAt}+05:30`, endAt: checkedOutAt } },
    { activityId: 114, timeRange: null, minutes: 30 },
  ]
  await mia(updateDailyLogTimesheet, {
    timesheetId: timesheetId!,
    input: { activityTimes, checkout: { checkedOutAt, timezone: 'Asia/Kolkata' } },
  })
  const { data: submitted } = await mia(submitDailyLogTimesheets, sign)
  const [sheet] = submitted!.submitTimesheets!.timesheets!
  expect(sheet).toMatchObject({ endAt: checkedOutAt, breakMinutes: 30, signatureName: 'Mia' })

  // `sheet.id` is the id as the API gave it out, so this also shows that an answer's id can be
  // sent back as an argument.
  const link = { siteDiaryIdentifier: siteDiaryIdentifier(), input: { linkTimesheets: [sheet.id] } }
  expect((await sam(saveSiteDiary, link)).errors).toBeUndefined()
  const clientSignature = 'data:,client'
  await sam(submitSiteDiary, {
    siteDiaryIdentifier: siteDiaryIdentifier(),
    completedAt: work.stamp(),
    supervisorSignature: 'data:,sam',
    clientName: 'Harriet',
    clientSignature,
    emails: ['harriet.voss@example.org'],
  })
  expect(platform.outbox).toMatchObject([{ to: ['harriet.voss@example.org'] }])
  // Read twice, once after the submission and once after the later change, hence a function.
  const read = () =>
    sam(getSupervisorSiteDiary, { siteDiaryIdentifier: siteDiaryIdentifier(), oneDayBefore: work.today() })
  const diary = (await read()).data!.supervisorSiteDiary!
  // The diary takes its payable hours from the linked timesheet, so the two must agree.
  expect(diary).toMatchObject({ status: 'APPROVED', clientSignature, payableHours: sheet.payableHours })

  // The older design writes into the same diary, and any change asks for new signatures.
  const quantities = {
    input: { amount: 5 },
    siteDiaryIdentifier: { orderDbId: bridge().id, date: work.today() },
  }
  const { data: saved } = await sam(SiteDiaryActualQuantities, quantities)
  // This mutation answers with the plain database id, which has to be wrapped before it can be
  // compared with the global id of the other query.
  expect(globalId('SiteDiary', saved!.saveSiteDiaryActualQuantities!.siteDiary!.siteDiaryDbId!)).toBe(
    diary.id,
  )
  // The same diary was APPROVED above. The new amount is there, but the client's signature and the
  // time of submission are gone.
  expect((await read()).data!.supervisorSiteDiary).toMatchObject({
    status: 'PENDING_SUBMISSION',
    clientSignature: null,
    submittedAt: null,
    outputActual: { amount: 5 },
  })
})

test('a change that is refused halfway leaves nothing behind', async () => {
  // The first worker exists and the second does not, so the refusal comes when one timesheet has
  // already been added. With a wrong first worker the test would show nothing about taking back.
  const addTimesheets = [NOAH, 999].map((workerId) => ({
    date: work.today(),
    workerId,
    clientId: 301,
    workerRoleId: 251,
  }))
  const before = work.timesheets.all().length
  const input = { addNotes: [{ description: 'Rain' }], addTimesheets }
  const variables = { siteDiaryIdentifier: siteDiaryIdentifier(), input }
  expect((await appOf(platform, SAM)(saveSiteDiary, variables)).errors).toEqual(['There is no worker 999'])
  expect(work.timesheets.all()).toHaveLength(before)
  // Holds whether today's diary is missing or there without notes; both give an empty list.
  expect(work.diaries.where(({ date }) => date === work.today()).flatMap(({ notes }) => notes)).toEqual([])
})

test('a reference list tells what changed since a time, and what is gone as a whole', async () => {
  const mia = appOf(platform, MIA)
  const ask = async (modifiedAfter?: string) =>
    (await mia(activityChanges, { modifiedAfter })).data!.offlineChanges!.activities!
  // Without a time the answer is the whole list, and nothing is told as removed.
  const whole = await ask()
  expect([whole.update.length, whole.remove]).toEqual([work.activities.all().length, []])

  // Times are compared in milliseconds, so the pause keeps `since` apart from the stamps that the
  // records got at the reset.
  await new Promise((done) => setTimeout(done, 5))
  const since = new Date().toISOString()
  work.activities.change(101, { name: 'Slab pour' })
  work.activities.remove(102)
  const { update, remove } = await ask(since)
  // Only the two touched records may appear. The removed one still comes with its name, although
  // it is no longer in the table.
  expect([update.map(({ name }) => name), remove.map(({ name }) => name)]).toEqual([
    ['Slab pour'],
    ['Formwork'],
  ])
})

test('pushing shifts keeps the crew on the work and moves what follows', async () => {
  const order = bridge()
  // Describes the crew of a day as sorted texts, such as "11/null" for worker 11 with a null
  // asset, so that two days can be compared whatever the order of their rows. Declined allocations
  // do not count as crew.
  const staff = (date: string) =>
    shiftsOf(work, order.id)
      .filter(({ startAt }) => startAt.startsWith(date))
      .flatMap(({ id }) =>
        work.allocations.where(({ shiftId, status }) => shiftId === id && status !== 'declined'),
      )
      .map(({ userId, assetId }) => `${userId}/${assetId}`)
      .sort()
  const day = (days: number) => work.now().plus({ days }).toISODate()!
  // Taken before the push, as the shifts lie on other days afterwards.
  const [today, tomorrow] = [staff(day(0)), staff(day(1))]
  await appOf(platform, SAM)(pushOrderShifts, { orderId: globalId('Order', order.id), pushDate: day(0) })
  // Today's crew stays and also works tomorrow, and the crew of tomorrow moves to the day after.
  expect([staff(day(0)), staff(day(1)), staff(day(2))]).toEqual([today, today, tomorrow])
})

test('dates and times go out with an offset, and never as "Z"', async () => {
  const now = work.now()
  const { data } = await appOf(platform, MIA)(getDailyLog, {
    startAt: now.minus({ days: 7 }).toISODate(),
    endAt: now.plus({ days: 7 }).toISODate(),
  })
  // Searches the whole answer as text, so a time is found however deep it lies and whatever its
  // field is called.
  const times = JSON.stringify(data).match(/\d{4}-\d\d-\d\dT[^"]+/g)!
  // Guards the next check, which an answer with hardly any times would pass without showing much.
  expect(times.length).toBeGreaterThan(50)
  expect(times.filter((time) => !/[+-]\d\d:\d\d$/.test(time))).toEqual([])
  // Both ends of the range count: 7 days before, today and 7 days after make 15.
  expect(data!.dailyLogs).toHaveLength(15)

  const startAt = `${now.plus({ days: 70 }).toISODate()}T00:00:00Z`
  const input = { workerId: MIA, leaveTypeId: 471, startAt, endAt: startAt }
  const asked = await appOf(platform, MIA)(addWorkerLeaveRequest, { input })
  expect(asked.data!.addLeaveRequest!.leaveRequest).toMatchObject({ startAt, status: 'PENDING' })
})

type Refused = [what: string, send: () => Promise<{ errors?: string[] }>, message: RegExp]

/**
 * Each request is a function, because this table is built when the module loads and `work` is only
 * set before each test. The patterns match a part of the message, enough to tell one refusal from
 * another.
 */
const refusals: Refused[] = [
  [
    "another worker's allocation",
    () => appOf(platform, NOAH)(confirmDailyLogTrackingAllocation, { id: String(todays(MIA).id) }),
    /not yours/,
  ],
  [
    'an id of another type',
    () => appOf(platform, MIA)(confirmDailyLogTrackingAllocation, { id: globalId('Order', todays(MIA).id) }),
    /does not name a TrackingAllocation/,
  ],
  [
    'declining after the check-in',
    async () => {
      // The id is read before the check-in, since `todays` skips an allocation that has one.
      const { id } = todays(MIA)
      await appOf(platform, MIA)(saveDailyLogTimesheet, { input: checkInInput(MIA) })
      return appOf(platform, MIA)(declineDailyLogTrackingAllocation, { id: String(id) })
    },
    /checked in/,
  ],
  [
    'a second timesheet for one allocation',
    async () => {
      // Built once and sent twice: after the first request `checkInInput` would find no open
      // allocation to build from.
      const input = checkInInput(MIA)
      await appOf(platform, MIA)(saveDailyLogTimesheet, { input })
      return appOf(platform, MIA)(saveDailyLogTimesheet, { input })
    },
    /already has a timesheet/,
  ],
  [
    'checking in a day early',
    () =>
      appOf(platform, MIA)(saveDailyLogTimesheet, {
        input: { ...checkInInput(MIA), checkedInAt: `${work.now().minus({ days: 1 }).toISODate()}T07:00:00` },
      }),
    /not open/,
  ],
  [
    'an end before its start',
    () => {
      // From 12:00 to 11:00 on the same day; the rest of the input is that of a valid check-in, so
      // only the range can be refused.
      const timeRange = { startAt: `${work.today()}T12:00:00`, endAt: `${work.today()}T11:00:00` }
      const input = { ...checkInInput(MIA), activityTimes: [{ activityId: 101, timeRange }] }
      return appOf(platform, MIA)(saveDailyLogTimesheet, { input })
    },
    /before its start/,
  ],
  [
    'a change of an approved timesheet',
    () => {
      // The search asks for the worker's own timesheet, so the refusal is about the approval and
      // not about whose it is.
      const { id } = work.timesheets.find(({ userId, isApproved }) => userId === MIA && isApproved)!
      return appOf(platform, MIA)(updateDailyLogTimesheet, { timesheetId: id, input: { comments: 'x' } })
    },
    /approved/,
  ],
  [
    'a timesheet for someone else',
    () => appOf(platform, MIA)(saveDailyLogTimesheet, { input: { ...checkInInput(MIA), workerId: NOAH } }),
    /another worker/,
  ],
  [
    'the site diary of an order that one does not supervise',
    () =>
      appOf(platform, MIA)(saveSiteDiary, {
        siteDiaryIdentifier: siteDiaryIdentifier(),
        input: { manualWeather: 'HOT' },
      }),
    /do not supervise/,
  ],
  [
    "another tenant's file",
    () => {
      const { path } = platform.storage.upload('harbour/x', 'a.png')
      // The file is really stored, so that the refusal comes from the tenant's folder in its path
      // and not from a missing file.
      platform.storage.put(path, { type: 'image/png', bytes: Buffer.from('x') })
      const input = { identifier: bridge().id, attachment: path }
      return appOf(platform, MIA)(addOrderMessage, { input })
    },
    /no uploaded file/,
  ],
  [
    'the messages of an order where one has no part',
    () => appOf(platform, MIA)(getOrderMessages, { orderId: work.orders.all()[5].id }),
    /not yours/,
  ],
  [
    'leave on days that are taken',
    () => {
      // Asks for exactly the days of a leave that is already approved.
      const { startAt, endAt } = work.leaveRequests.find(({ status }) => status === 'APPROVED')!
      const input = { workerId: MIA, leaveTypeId: 471, startAt, endAt }
      return appOf(platform, MIA)(addWorkerLeaveRequest, { input })
    },
    /already asked/,
  ],
  [
    'planning by a worker',
    () => appOf(platform, MIA)(deleteMultipleAllocations, { ids: [todays(NOAH).id] }),
    /may not plan/,
  ],
  [
    'one worker twice on a shift',
    () =>
      appOf(platform, SAM)(allocateResources, {
        input: { shiftId: todays(MIA).shiftId, resources: [{ workerId: MIA }] },
      }),
    /already allocated/,
  ],
  [
    'pushing a locked order',
    () => {
      // Looks for a confirmed order, since the first one can be pushed, as the test above shows.
      const { id } = work.orders.find(({ status }) => status === 'CONFIRMED')!
      return appOf(platform, SAM)(pushOrderShifts, { orderId: String(id), pushDate: work.today() })
    },
    /confirmed/,
  ],
  [
    'a shift that has begun',
    () => appOf(platform, SAM)(workerRequestShift, { shiftId: String(todays(MIA).shiftId) }),
    /begun/,
  ],
  ['what is not there', () => appOf(platform, SAM)(getShiftDetails, { shiftId: 5 }), /no shift 5/],
]

test.each(refusals)('refuses %s', async (_what, send, message) => {
  // If the request goes through, there are no errors, the joined text is undefined and the match
  // fails, so a missing refusal cannot pass.
  expect((await send()).errors?.join()).toMatch(message)
})
