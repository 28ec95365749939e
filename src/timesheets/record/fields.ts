import type {
  AddTimesheetInput,
  SavedTimesheetFragment,
  TimesheetFragment,
  UpdateTimesheetInput,
} from '#/data/dashboard/documents'
import { hours, type Joining, listOf, notes, ownFirst } from '../merging/joinings'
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
    /** What counts of it for who edits it, where that is more than what is sent. */
    edited?(value: NonNullable<Known[Name]>): unknown
    joining: Joining<Sent<Field>>
  }
}[keyof Known]

/**
 * The fields of a timesheet that people change, by the names under which they are sent. Whatever sends, compares, joins or
 * restores a timesheet goes by these rows.
 */
export const timesheetFields = {
  comments: { record: 'comments', toInput: (text) => text ?? '', joining: notes },
  location: { record: 'location', toInput: (text) => text, joining: ownFirst() },
  workerRoleId: { record: 'workerRole', toInput: (role) => role?.workerRoleId, joining: ownFirst() },
  activityTimes: {
    record: 'activities',
    toInput: toActivityTimeInputs,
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
    edited: (times) =>
      times.map(({ asset, useTimesheetTime, startAt, endAt }) => [
        asset?.id,
        useTimesheetTime,
        startAt,
        endAt,
      ]),
    joining: listOf(({ assetId, timeRange }) =>
      [assetId, ...(timeRange ? [timeRange.startAt, timeRange.endAt].map(Date.parse) : [])].join(' '),
    ),
  },
  allowances: {
    record: 'allowances',
    toInput: (allowances) => (allowances ?? []).map(({ allowanceId }) => ({ allowanceId })),
    joining: listOf(({ allowanceId }) => String(allowanceId)),
  },
  capturedDocket: {
    record: 'capturedDocket',
    toInput: (docket) =>
      docket && { docketDetails: { number: docket.number ?? '', filePath: docket.filePath } },
    joining: ownFirst(),
  },
  // Left out, a removed one would stay.
  digitalDocketId: { record: 'digitalDocket', toInput: (docket) => docket?.id ?? null, joining: ownFirst() },
} satisfies { [Field in SentField]: Row<Field> }

type Rows = typeof timesheetFields
/** The rows as those see them who treat all fields alike. */
interface AnyRow {
  record: keyof Known
  toInput(value: unknown, toRange: ToRange): unknown
  edited?(value: unknown): unknown
  joining: Joining<unknown>
}
const rows: [string, AnyRow][] = Object.entries(timesheetFields)

/** Makes something of each field, by the names under which they are sent. */
export const ofEachField = <Made extends { [Field in SentField]?: unknown }>(
  make: (row: AnyRow, field: SentField) => unknown,
): Made => Object.fromEntries(rows.map(([field, row]) => [field, make(row, field as SentField)])) as Made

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

/** What an editor of timesheets writes. The rest of the record may change under it for other reasons. */
export type EditedField = Rows[SentField]['record'] | keyof typeof settledFields

/** What counts of each: the server may have renamed a site, or given an entry its id. */
export const editedFields = Object.entries({
  ...settledFields,
  ...Object.fromEntries(rows.map(([, { record, edited, toInput }]) => [record, edited ?? toInput])),
}) as [EditedField, (value: unknown) => unknown][]
