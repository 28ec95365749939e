/*
 * Turns timesheet inputs into the fields the world modules store, carries out adding, changing and
 * submitting, and resolves the timesheet types. `timesheetFields` reads what new and changed
 * timesheets have in common, and `newTimesheet` adds what is told only at creation. Both mutations
 * that write hours save them first and then pass the timesheet to `finish`, which checks out and
 * submits when the input asks for it. Times are read in the zone sent with them, or else in that
 * of `work`.
 */
import type {
  ActivityTimeInput,
  AddTimesheetInput,
  AssetTimeInput,
  CheckoutInput,
  SubmitTimesheetsInput,
  TimeRangeInput,
  UpdateTimesheetInput,
} from '#/data/dashboard/documents'
import type { AssetTime, CapturedDocket, DigitalDocket, Timesheet, TimesheetEntry } from '../../world'
import { checkIn, checkOut } from '../../world/allocations'
import { breakMinutes, isBreak, payableHours, span } from '../../world/hours'
import { received } from '../../world/times'
import {
  addTimesheet,
  changeTimesheet,
  submitTimesheet,
  type NewTimesheet,
  type TimesheetFields,
} from '../../world/timesheets'
import { address, fields, storedFile, type Context, type TypeSet } from '../context'
import { databaseId, databaseIds, globalId, optionalId } from '../ids'

/** What is worked out here, or read by those who make, check out and submit a timesheet. */
type Circumstance = 'allocationId' | 'breakMinutes' | 'checkout' | 'submit'
/**
 * Without the four circumstances, so that the check on `forgotten` compiles. That check concerns
 * types alone: callers pass their whole input, and at run time `forgotten` may well hold those
 * fields.
 */
type CommonInput = Omit<UpdateTimesheetInput, Circumstance>

/**
 * Keeps "not sent" apart from "sent as null". Comments that are undefined stay undefined, while
 * null reaches `read` and becomes an empty text. Calling `read` on undefined would make an
 * untouched field look emptied.
 */
const given = <Value, Result>(value: Value | undefined, read: (value: Value) => Result) =>
  value === undefined ? undefined : read(value)

function times({ work }: Context, range: TimeRangeInput | null | undefined) {
  // Start and end can each name their own zone; one without a zone falls back to that of `work`.
  const read = (text: string, zone?: string | null) => received(text, zone ?? work.timeZone)
  return {
    startAt: range ? read(range.startAt, range.startAtTz) : null,
    endAt: range ? read(range.endAt, range.endAtTz) : null,
  }
}

/** The part of an input that is the same for new and changed timesheets, here and in a site diary */
export function timesheetFields(context: Context, input: CommonInput): TimesheetFields {
  const {
    workerRoleId,
    activityTimes,
    assetTimes,
    allowances,
    comments,
    location,
    coordinates,
    capturedDocket,
    digitalDocketId,
    ...forgotten
  } = input
  // What can be sent must be kept here: a new field does not compile until it is.
  forgotten satisfies Record<string, never>
  // A time range wins over minutes: when both are sent, `minutes` is null. Without a range both
  // times are null and the minutes are kept, 0 included, since `??` replaces only null and
  // undefined.
  const entry = ({ activityId, timeRange, minutes }: ActivityTimeInput) => ({
    activityId: databaseId(activityId, 'Activity'),
    ...times(context, timeRange),
    minutes: timeRange ? null : (minutes ?? null),
  })
  // Following the timesheet's time is stored as null times, even if a range was sent too.
  // `TimesheetAssetTime` reads the flag back from the null start.
  const assetTime = ({ assetId, timeRange, useTimesheetTime }: AssetTimeInput) => ({
    assetId: databaseId(assetId, 'Asset'),
    ...times(context, useTimesheetTime ? null : timeRange),
  })
  // A list sent as null becomes an empty one, but a list that was not sent stays undefined.
  // `location` and `coordinates` pass through untouched, and a captured docket sent as null stays
  // null.
  return {
    roleId: given(workerRoleId, (id) => optionalId(id, 'WorkerRole')),
    entries: given(activityTimes, (list) => (list ?? []).map(entry)),
    assetTimes: given(assetTimes, (list) => (list ?? []).map(assetTime)),
    allowanceIds: given(allowances, (list) =>
      databaseIds(
        list?.map(({ allowanceId }) => allowanceId),
        'Allowance',
      ),
    ),
    comments: given(comments, (text) => text ?? ''),
    location,
    coordinates,
    capturedDocket: given(
      capturedDocket,
      (docket) =>
        docket && {
          number: docket.docketDetails.number ?? '',
          picture: docket.docketDetails.filePath ? storedFile(context, docket.docketDetails.filePath) : null,
        },
    ),
    digitalDocketId: given(digitalDocketId, (id) => optionalId(id, 'DigitalDocket')),
  }
}

/**
 * Worker, date, allocation, client and project are read only here. `updateTimesheet` uses
 * `timesheetFields` alone, so it does not pass these on.
 */
export const newTimesheet = (context: Context, input: AddTimesheetInput): NewTimesheet => ({
  ...timesheetFields(context, input),
  userId: databaseId(input.workerId, 'Worker'),
  date: input.date,
  allocationId: optionalId(input.allocationId, 'TrackingAllocation'),
  clientId: optionalId(input.clientId, 'Client'),
  projectId: optionalId(input.projectId, 'Project'),
})

/**
 * Shared by `finish` and `submitTimesheets`, so signing along with the hours and signing
 * afterwards read the input alike. Signatures that are not sent become null.
 */
const submit = (context: Context, id: number, input: SubmitTimesheetsInput) =>
  submitTimesheet(context.work, context.caller.user, id, {
    at: received(input.submittedAt, input.timezone ?? context.work.timeZone),
    signature: input.signature ?? null,
    signatureName: input.signatureName ?? null,
    clientSignature: input.clientSignature ?? null,
    clientSignatureName: input.clientSignatureName ?? null,
  })

/**
 * Makes the record for checking in as well as for checking out. The zone is used to read the time
 * and is also handed on beside it, with the same fallback in both places.
 */
const check = (
  { work }: Context,
  at: string,
  timeZone?: string | null,
  coordinates?: CheckoutInput['coordinates'],
) => ({
  at: received(at, timeZone ?? work.timeZone),
  timeZone: timeZone ?? work.timeZone,
  coordinates: coordinates ?? null,
})

/** Checking out and signing come after the hours, in one request with them. */
function finish(
  context: Context,
  { id, allocationId }: Timesheet,
  { checkout, submit: signed }: Pick<UpdateTimesheetInput, 'checkout' | 'submit'>,
): Timesheet {
  const { work, caller } = context
  // The allocation is taken from the timesheet, not from the input. A timesheet without one skips
  // the checkout and goes on to signing.
  if (checkout && allocationId)
    checkOut(
      work,
      caller.user,
      allocationId,
      check(context, checkout.checkedOutAt, checkout.timezone, checkout.coordinates),
    )
  // Without a signature the timesheet is read again from the store, so that the answer is not the
  // row from before the checkout.
  return signed ? submit(context, id, signed) : work.timesheets.need(id)
}

export const timesheetTypes: TypeSet = {
  queries: {
    capturedDocket: (_, { id }: { id: string }, { work }) =>
      work.capturedDockets.need(databaseId(id, 'CapturedDocket')),
  },
  mutations: {
    addTimesheet: (_, { input }: { input: AddTimesheetInput }, context) => {
      const { work, caller } = context
      // Must come first: the check-in needs the allocation of the timesheet made here, and
      // `finish` needs its id. With `checkedInAt`, `checkout` and `submit` in one input the order
      // is add, check in, check out, submit.
      const timesheet = addTimesheet(work, caller.user, newTimesheet(context, input))
      if (input.checkedInAt && timesheet.allocationId)
        checkIn(
          work,
          caller.user,
          timesheet.allocationId,
          check(context, input.checkedInAt, input.timezone, input.coordinates),
        )
      return { timesheet: finish(context, timesheet, input) }
    },
    updateTimesheet: (
      _,
      { timesheetId, input }: { timesheetId: string; input: UpdateTimesheetInput },
      context,
    ) => {
      const { work, caller } = context
      const id = databaseId(timesheetId, 'Timesheet')
      // The hours are changed before `finish` runs, so a submission in the same request covers the
      // new hours. There is no check-in on this path.
      const timesheet = changeTimesheet(work, caller.user, id, timesheetFields(context, input))
      return { timesheet: finish(context, timesheet, input) }
    },
    // One input serves all the ids: each timesheet gets the same time and signatures, in the order
    // the ids were sent.
    submitTimesheets: (
      _,
      { timesheetIds, input }: { timesheetIds: string[]; input: SubmitTimesheetsInput },
      context,
    ) => ({
      timesheets: databaseIds(timesheetIds, 'Timesheet').map((id) => submit(context, id, input)),
    }),
  },
  types: {
    Timesheet: fields<Timesheet>({
      // Start and end are worked out by `span` from the timesheet at each request for them.
      startAt: (timesheet) => span(timesheet).startAt,
      endAt: (timesheet) => span(timesheet).endAt,
      payableHours: (timesheet, _, { work }) => payableHours(work, timesheet),
      breakMinutes: (timesheet, _, { work }) => breakMinutes(work, timesheet),
      site: (timesheet, _, { work }) => work.siteOf(timesheet),
      siteDiary: ({ siteDiaryId }, _, { work }) => work.diaries.get(siteDiaryId),
      // The null of a timesheet outside any site diary is passed through; without the check it
      // would be made into a global id.
      siteDiaryId: ({ siteDiaryId }) => siteDiaryId && globalId('SiteDiary', siteDiaryId),
      worker: ({ userId }, _, { work }) => work.user(userId),
      workerRole: ({ roleId }, _, { work }) => work.roles.get(roleId),
      // Shows the first asset time only; with an empty list `first` is undefined and nothing is
      // looked up.
      asset: ({ assetTimes: [first] }, _, { work }) => first && work.assets.need(first.assetId),
      // The entries go out as stored, and `TimesheetEntry` in `kinds` decides for each whether it
      // is Labour or Break.
      activities: ({ entries }) => entries,
      allowances: ({ allowanceIds }, _, { work }) => allowanceIds.map((id) => work.allowances.need(id)),
      trackingAllocation: ({ allocationId }, _, { work }) => work.allocations.get(allocationId),
      capturedDocket: ({ capturedDocketId }, _, { work }) => work.capturedDockets.get(capturedDocketId),
      digitalDocket: ({ digitalDocketId }, _, { work }) => work.digitalDockets.get(digitalDocketId),
      createdBy: ({ createdBy }, _, { work }) => work.user(createdBy),
      modifiedBy: ({ modifiedBy }, _, { work }) => work.user(modifiedBy),
    }),
    ...Object.fromEntries(
      ['Labour', 'Break'].map((type) => [
        type,
        fields<TimesheetEntry>({
          // Labour and Break get the same two resolvers, so they differ here in type name only.
          timesheetTimeId: ({ id }) => id,
          activity: ({ activityId }, _, { work }) => work.activities.need(activityId),
        }),
      ]),
    ),
    TimesheetAssetTime: fields<AssetTime>({
      timesheetTimeId: ({ id }) => id,
      // The counterpart of `assetTime`: a null start means that the asset follows the timesheet's
      // own time.
      useTimesheetTime: ({ startAt }) => startAt === null,
      asset: ({ assetId }, _, { work }) => work.assets.need(assetId),
    }),
    CapturedDocket: fields<CapturedDocket>({
      // The stored path as it is, while `url` turns the same value into an address.
      filePath: ({ picture }) => picture,
      url: ({ picture }, _, context) => address(context, picture),
    }),
    DigitalDocket: fields<DigitalDocket>({
      docket: ({ templateId }, _, { work }) => work.docketTemplates.need(templateId),
    }),
  },
  kinds: {
    // Being a break is not read off the entry alone but asked of `isBreak`, which is also given
    // `work`. Both possible names must exist under `types`.
    TimesheetEntry: (entry: TimesheetEntry, { work }) => (isBreak(work, entry) ? 'Break' : 'Labour'),
  },
}
