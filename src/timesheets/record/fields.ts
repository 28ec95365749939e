import type {
  AddTimesheetInput,
  SavedTimesheetFragment,
  TimesheetFragment,
  UpdateTimesheetInput,
} from '#/data/dashboard/documents'
import { makeLocalOnlyId } from '#/util/localIds'
import { rangesOverlap } from '#/util/timeRanges'
import { hours, type Joining, listOf, notes, ownFirst } from '../merging/joinings'
import { toAllowances, toAssetTimes, toDigitalDocket, toWorkerRole, toEntries } from './fromInputs'
import { readRange, toActivityTimeInputs, toAssetTimeInputs, type ToRange } from './timeInputs'

/** What is sent with a timesheet but is no field of it: whose it is, what follows from its entries, how it was sent. */
type Circumstance = 'allocationId' | 'breakMinutes' | 'checkout' | 'coordinates' | 'submit'
export type SentField = Exclude<keyof UpdateTimesheetInput, Circumstance>
type Sent<Field extends SentField> = (AddTimesheetInput & UpdateTimesheetInput)[Field]

/** What is known of every timesheet, also of one that the server has just told. */
type Known = SavedTimesheetFragment
/** Supervisors read fewer fields than the worker does. */
export type AnyTimesheet = Partial<Known>

type Row<Field extends SentField> = {
  [Name in keyof Known]: {
    /** Its name in the record. */
    record: Name
    toInput(value: Known[Name], toRange: ToRange): Sent<Field>
    /** The value that was sent like this. */
    fromInput(sent: NonNullable<Sent<Field>>): TimesheetFragment[Name & keyof TimesheetFragment]
    /** What counts of it for who edits it, where that is more than what is sent. */
    edited?(value: NonNullable<Known[Name]>): unknown
    joining: Joining<Sent<Field>>
  } & (Known[Name] extends string | null
    ? {
        /** Typed letter by letter: the last words outlast a page that is closed. */
        isText: true
      }
    : object)
}[keyof Known]

/**
 * The fields of a timesheet that people change, by the names under which they are sent. Whatever sends, compares, joins or
 * restores a timesheet goes by these rows.
 */
const timesheetFields = {
  comments: {
    record: 'comments',
    isText: true,
    toInput: (text) => text ?? '',
    fromInput: (text) => text,
    joining: notes,
  },
  location: {
    record: 'location',
    isText: true,
    toInput: (text) => text,
    fromInput: (text) => text,
    joining: ownFirst(),
  },
  workerRoleId: {
    record: 'workerRole',
    toInput: (role) => role?.workerRoleId,
    fromInput: toWorkerRole,
    joining: ownFirst(),
  },
  activityTimes: {
    record: 'activities',
    toInput: toActivityTimeInputs,
    fromInput: toEntries,
    // One whose activity is still to be chosen can't be sent.
    edited: (entries) =>
      entries.map((entry) => [
        entry.activity?.id,
        entry.startAt,
        entry.endAt,
        entry.__typename === 'Break' && entry.minutes,
      ]),
    joining: hours,
  },
  assetTimes: {
    record: 'assetTimes',
    toInput: toAssetTimeInputs,
    fromInput: toAssetTimes,
    edited: (times) =>
      times.map(({ asset, useTimesheetTime, startAt, endAt }) => [
        asset?.id,
        useTimesheetTime,
        startAt,
        endAt,
      ]),
    joining: listOf(
      ({ assetId, timeRange }) =>
        [assetId, ...(timeRange ? [timeRange.startAt, timeRange.endAt].map(Date.parse) : [])].join(' '),
      (one, other) =>
        one.assetId === other.assetId &&
        (!one.timeRange || !other.timeRange || rangesOverlap(one.timeRange, other.timeRange)),
    ),
  },
  allowances: {
    record: 'allowances',
    toInput: (allowances) => (allowances ?? []).map(({ allowanceId }) => ({ allowanceId })),
    fromInput: toAllowances,
    joining: listOf(({ allowanceId }) => String(allowanceId)),
  },
  capturedDocket: {
    record: 'capturedDocket',
    toInput: (docket) =>
      docket && { docketDetails: { number: docket.number ?? '', filePath: docket.filePath } },
    fromInput: ({ docketDetails: { number = null, filePath = null } }) => ({
      __typename: 'CapturedDocket',
      id: makeLocalOnlyId(),
      number,
      filePath,
    }),
    joining: ownFirst(),
  },
  digitalDocketId: {
    record: 'digitalDocket',
    // Left out, a removed one would stay.
    toInput: (docket) => docket?.id ?? null,
    fromInput: toDigitalDocket,
    joining: ownFirst(),
  },
} satisfies { [Field in SentField]: Row<Field> }

type Rows = typeof timesheetFields
/** The rows as those see them who treat all fields alike. */
interface AnyRow {
  record: keyof Known
  toInput(value: unknown, toRange: ToRange): unknown
  fromInput(sent: unknown): unknown
  edited?(value: unknown): unknown
  joining: Joining<unknown>
  isText?: true
}
export const fieldRows = Object.entries(timesheetFields) as [SentField, AnyRow][]

/** Makes something of each field, by the names under which they are sent. */
export const ofEachField = <Made extends { [Field in SentField]?: unknown }>(
  make: (row: AnyRow, field: SentField) => unknown,
): Made => Object.fromEntries(fieldRows.map(([field, row]) => [field, make(row, field)])) as Made

/** The fields of a timesheet as they are sent: all that were read of it. */
export type Content<Timesheet = Known> = {
  [Field in SentField as Rows[Field]['record'] extends keyof Timesheet ? Field : never]: Sent<Field>
}

export const toContent = <Timesheet extends AnyTimesheet>(
  timesheet: Timesheet,
  toRange = readRange,
): Content<Timesheet> =>
  ofEachField(({ record, toInput }) =>
    timesheet[record] === undefined ? undefined : toInput(timesheet[record], toRange),
  )

/** The same back again; what was not told is left out. */
export const fromContent = (content: Partial<Content>): Partial<TimesheetFragment> =>
  Object.fromEntries(
    fieldRows
      .map(([field, { record, fromInput }]) => {
        const sent = content[field]
        return [record, sent ? fromInput(sent) : sent]
      })
      .filter(([, value]) => value !== undefined),
  )

/**
 * An input with all that it can tell, and nothing that it does not know. A field that was forgotten in one of the inputs,
 * or where a timesheet is read, shows here.
 */
export type Whole<Input, Timesheet = TimesheetFragment> = {
  [Field in keyof Required<Input> | keyof Content<Timesheet>]: Field extends keyof Input
    ? Input[Field]
    : never
}

/** Where and when it is: settled once the server has the timesheet. */
const settledFields = {
  date: (date) => date,
  site: (site) => site.id,
  asset: (asset) => asset.id,
} satisfies { [Name in keyof TimesheetFragment]?: (value: NonNullable<TimesheetFragment[Name]>) => unknown }

/** What is decided on a timesheet: no editor writes it, and each shows it as it is by now. */
export const decidedFields = [
  'isApproved',
  'siteDiary',
  'completedAt',
  'signature',
  'signatureName',
  'clientSignature',
  'clientSignatureName',
] as const satisfies readonly (keyof TimesheetFragment)[]

/** The names of these fields in the record. */
export const recordFieldsOf = (isMeant: (field: SentField) => boolean): (keyof Known)[] =>
  fieldRows.filter(([field]) => isMeant(field)).map(([, { record }]) => record)

/** What an editor of timesheets writes. The rest of the record may change under it for other reasons. */
export type EditedField = Rows[SentField]['record'] | keyof typeof settledFields

/** What counts of each: the server may have renamed a site, or given an entry its id. */
export const editedFields = Object.entries({
  ...settledFields,
  ...Object.fromEntries(fieldRows.map(([, { record, edited, toInput }]) => [record, edited ?? toInput])),
}) as [EditedField, (value: unknown) => unknown][]

/** Supervisors read a little less of some fields than the worker does. */
type EditedContent = { readonly [Field in EditedField]?: unknown }

/** The same for two states of a timesheet that don't differ in what an editor writes. */
export const textOfEdited = (content: EditedContent): string =>
  JSON.stringify(editedFields.map(([field, read]) => (content[field] ? read(content[field]) : null)))
