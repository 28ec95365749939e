/*
 * Answers what one worker asks about their own days: the log, the hours of a week, the calendar
 * and a single allocation with its forms and team. The queries for days return little more than a
 * date, and the `DailyLog` and `WorkerDay` resolvers then use it to find the caller's allocations
 * and timesheets. An allocation stores no day, order or times of its own here; these are reached
 * through its shift.
 */
import { DateTime } from 'luxon'
import { Refusal } from '../../http'
import type { Allocation, FormResult, Timesheet, Work } from '../../world'
import { confirmAllocation, declineAllocation } from '../../world/allocations'
import { elapsedHours } from '../../world/hours'
import { allocationsOn, orderOfShift, roleOfShift, supervises } from '../../world/orders'
import { timesheetOf } from '../../world/timesheets'
import { dayOf } from '../../world/times'
import { fields, type Context, type TypeSet } from '../context'
import { databaseId, globalId } from '../ids'

/**
 * Counted with both ends: a range of 100 days passes and one of 101 is refused.
 */
const LONGEST_RANGE = 100

/** The numbers and colours that the app itself writes for the three answers */
const STATUSES = {
  pending: { id: '1', color: '#FA8E2F' },
  confirmed: { id: '2', color: '#7AC74F' },
  declined: { id: '3', color: '#C9302C' },
  new: { id: '4', color: '#3DC2D0' },
  invoiced: { id: '5', color: '#8B8B8B' },
} as const

/**
 * An allocation knows only its shift, so the order is found in two steps.
 */
const orderOf = (work: Work, { shiftId }: Allocation) => orderOfShift(work, work.shifts.need(shiftId))

/**
 * Both ends belong to the range: from the 1st to the 3rd the difference is 2, plus 1 makes 3 days.
 * An end before the start gives a count of zero or less and so an empty list, not a refusal.
 */
function daysFrom(start: string, end: string): string[] {
  // Both ends are read in the same fixed zone, so two plain dates differ by a whole number of days
  // wherever the server runs.
  const first = DateTime.fromISO(start, { zone: 'utc' })
  const count = DateTime.fromISO(end, { zone: 'utc' }).diff(first, 'days').days + 1
  // Checked before the list is built, so a huge range costs nothing.
  if (count > LONGEST_RANGE) throw new Refusal(400, `At most ${LONGEST_RANGE} days at a time`)
  return Array.from({ length: Math.max(0, count) }, (_, i) => first.plus({ days: i }).toISODate()!)
}

/**
 * The test gets the day on which the shift starts, so a shift that runs past midnight counts for
 * its first day only.
 */
const ownAllocations = ({ work, caller }: Context, fits: (date: string) => boolean): Allocation[] =>
  work.allocations
    .where(
      ({ userId, shiftId }) => userId === caller.userId && fits(dayOf(work.shifts.need(shiftId).startAt)),
    )
    .sort((a, b) => a.id - b.id)

/**
 * A timesheet carries its own date, so its shift is not consulted here.
 */
const ownTimesheets = ({ work, caller }: Context, date: string): Timesheet[] =>
  work.timesheets.where((timesheet) => timesheet.userId === caller.userId && timesheet.date === date)

/**
 * Forms hang on the role within the order, not on the allocation. The flag splits them in two:
 * called with true and with false, this returns each form of the role in just one of the lists.
 */
const formsOf = (work: Work, { shiftId }: Allocation, isRequired: boolean) =>
  work.orderRoles
    .need(work.shifts.need(shiftId).orderRoleId)
    .formIds.map((id) => work.forms.need(id))
    .filter(({ requiredForTimesheets }) => requiredForTimesheets === isRequired)

export const dayTypes: TypeSet = {
  queries: {
    // One date alone stands for both ends: with only `endAt` given, start and end are that day.
    // Without either the answer is today.
    dailyLogs: (_, { startAt, endAt }: { startAt?: string; endAt?: string }, { work }) => {
      const start = startAt ?? endAt ?? work.today()
      return daysFrom(start, endAt ?? start).map((date) => ({ date }))
    },
    workerDay: (_, { date }: { date: string }) => ({ date }),
    // Seven days with `startAt` as the first: six are added because `daysFrom` counts both ends.
    dailyWorkerHours: (_, { startAt }: { startAt: string }, context) =>
      daysFrom(startAt, DateTime.fromISO(startAt).plus({ days: 6 }).toISODate()!).map((date) => {
        const timesheets = ownTimesheets(context, date)
        // Approval is enough by itself, even if the worker never completed the timesheet.
        const isDone = ({ completedAt, isApproved }: Timesheet) => Boolean(completedAt) || isApproved
        // With one finished timesheet of 8 hours and one still open, the day shows 8 submitted
        // hours and a timesheet in progress. A day without timesheets shows 0 and none in
        // progress, since `every` holds for an empty list.
        return {
          date,
          submittedHours: timesheets.filter(isDone).reduce((sum, sheet) => sum + elapsedHours(sheet), 0),
          hasTimesheetInProgress: !timesheets.every(isDone),
        }
      }),
    workerCalendar: (_, { startDate, endDate }: { startDate: string; endDate: string }, context) => {
      // Dates written year first compare correctly as text, and both ends are included.
      const days = ownAllocations(context, (date) => startDate <= date && date <= endDate)
        .filter(({ status }) => status !== 'declined')
        .map(({ shiftId }) => dayOf(context.work.shifts.need(shiftId).startAt))
      // Two shifts on one day give that day once, and sorting as text is sorting by time.
      return { trackingAllocations: [...new Set(days)].sort() }
    },
    trackingAllocation: (_, { id }: { id: string }, { work, caller }) => {
      const allocation = work.allocations.need(databaseId(id, 'TrackingAllocation'))
      // The worker's own allocation passes at once; the order is looked up only for others, who
      // must supervise it.
      if (allocation.userId !== caller.userId && !supervises(work, caller.user, orderOf(work, allocation)))
        throw new Refusal(403, 'This allocation is not yours')
      return allocation
    },
  },
  mutations: {
    confirmTrackingAllocation: (_, { id }: { id: string }, { work, caller }) => ({
      trackingAllocation: confirmAllocation(work, caller.user, databaseId(id, 'TrackingAllocation')),
    }),
    declineTrackingAllocation: (_, { id }: { id: string }, { work, caller }) => ({
      trackingAllocation: declineAllocation(work, caller.user, databaseId(id, 'TrackingAllocation')),
    }),
  },
  types: {
    DailyLog: fields<{ date: string }>({
      // The two kinds are joined without mixing their order: allocations first, then timesheets.
      // `DailyLogItem` below tells them apart.
      feed: ({ date }, _, context) => [
        ...ownAllocations(context, (day) => day === date),
        ...ownTimesheets(context, date),
      ],
    }),
    WorkerDay: fields<{ date: string }>({
      trackingAllocations: ({ date }, _, context) => ownAllocations(context, (day) => day === date),
      timesheets: ({ date }, _, context) => ownTimesheets(context, date),
    }),
    TrackingAllocation: fields<Allocation>({
      // The stored word is both the key into `STATUSES` and the name sent out: `pending` gives id
      // 1 with its colour.
      status: ({ status }) => ({ ...STATUSES[status], name: status }),
      worker: ({ userId }, _, { work }) => work.user(userId),
      // Looked up with `get` because an allocation can be without an asset.
      asset: ({ assetId }, _, { work }) => work.assets.get(assetId),
      order: (allocation, _, { work }) => orderOf(work, allocation),
      site: (allocation, _, { work }) => work.siteOf(orderOf(work, allocation)),
      shift: ({ shiftId }, _, { work }) => work.shifts.need(shiftId),
      workerRole: ({ shiftId }, _, { work }) => roleOfShift(work, work.shifts.need(shiftId)),
      // Start and end are read from the shift each time, so a moved shift shows in all its
      // allocations.
      startAt: ({ shiftId }, _, { work }) => work.shifts.need(shiftId).startAt,
      endAt: ({ shiftId }, _, { work }) => work.shifts.need(shiftId).endAt,
      // Before the check-in there is no record to read, and the field goes out as null. The
      // check-out fields work alike.
      checkedInAt: ({ checkIn }) => checkIn?.at,
      checkedInAtTz: ({ checkIn }) => checkIn?.timeZone,
      checkedInCoordinates: ({ checkIn }) => checkIn?.coordinates,
      checkedOutAt: ({ checkOut }) => checkOut?.at,
      checkedOutAtTz: ({ checkOut }) => checkOut?.timeZone,
      checkedOutCoordinates: ({ checkOut }) => checkOut?.coordinates,
      timesheetId: ({ id }, _, { work }) => timesheetOf(work, id)?.id,
      timesheetGlobalId: ({ id }, _, { work }) => {
        const timesheet = timesheetOf(work, id)
        return timesheet && globalId('Timesheet', timesheet.id)
      },
      requiredForms: (allocation, _, { work }) => formsOf(work, allocation, true),
      nonRequiredForms: (allocation, _, { work }) => formsOf(work, allocation, false),
      // These are the forms of the allocation's worker, even when a supervisor is asking.
      // Collaborative ones are left to the next field.
      myFormResults: ({ id, userId }, _, { work }) =>
        work.formResults.where(
          ({ allocationId, createdBy, formId }) =>
            allocationId === id && createdBy === userId && !work.forms.need(formId).collaborative,
        ),
      // What the order's people of that day fill in together
      collaborativeOrderFormResults: (allocation, _, { work }) => {
        const day = dayOf(work.shifts.need(allocation.shiftId).startAt)
        // The ids of all allocations of the same order and day, this one included, so a form
        // filled in under a colleague's allocation is found too.
        const crew = new Set(allocationsOn(work, orderOf(work, allocation).id, day).map(({ id }) => id))
        return work.formResults.where(
          ({ allocationId, formId }) =>
            allocationId !== null && crew.has(allocationId) && work.forms.need(formId).collaborative,
        )
      },
      team: (allocation, _, { work }) => {
        const day = dayOf(work.shifts.need(allocation.shiftId).startAt)
        const crew = allocationsOn(work, orderOf(work, allocation).id, day)
        // Nulls go first, so an allocation without a worker or without an asset adds no empty
        // entry; the set then names each id once.
        const ids = <T>(values: (T | null)[]) => [...new Set(values.filter((value) => value !== null))]
        // A worker with two allocations that day appears once, with both listed under their name.
        return {
          workers: ids(crew.map(({ userId }) => userId)).map((userId) => ({
            worker: work.user(userId),
            trackingAllocations: crew.filter((other) => other.userId === userId),
          })),
          assets: ids(crew.map(({ assetId }) => assetId)).map((id) => work.assets.need(id)),
        }
      },
    }),
    FormResult: fields<FormResult>({
      form: ({ formId }, _, { work }) => work.forms.need(formId),
      createdBy: ({ createdBy }, _, { work }) => work.user(createdBy),
      modifiedBy: ({ modifiedBy }, _, { work }) => work.user(modifiedBy),
      status: ({ inProgress }) =>
        inProgress
          ? { id: '1', name: 'quorvane-in-progress', label: 'In Progress' }
          : { id: '2', name: 'SUBMITTED', label: 'Submitted' },
      // Without a lock the empty value is passed on, and no user is looked up.
      lock: ({ lock }, _, { work }) => lock && { lockedBy: work.user(lock.userId), expireAt: lock.expiresAt },
    }),
    FormResultVersion: fields<{ createdBy: number }>({
      createdBy: ({ createdBy }, _, { work }) => work.user(createdBy),
    }),
  },
  kinds: {
    // Only `entries` tells the two apart, so an allocation must never get a field of that name.
    DailyLogItem: (item: Timesheet | Allocation) => ('entries' in item ? 'Timesheet' : 'TrackingAllocation'),
  },
}
