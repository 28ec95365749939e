import type { TimesheetFragment } from '#/data/dashboard/documents'
import type { editedFields } from '../record/restoreTimesheet'

type EditedField = (typeof editedFields)[number]
/** Supervisors read a little less of some fields than the worker does. */
export type EditedContent = { readonly [Field in EditedField]?: unknown }

/** What counts of each field that an editor writes: the server may have renamed a site, or given an entry its id. */
const contentOf: {
  [Field in EditedField]: (value: NonNullable<TimesheetFragment[Field]>) => unknown
} = {
  date: (date) => date,
  site: ({ id }) => id,
  location: (location) => location,
  workerRole: ({ id }) => id,
  asset: ({ id }) => id,
  assetTimes: (times) =>
    times.map(({ asset, useTimesheetTime, startAt, endAt }) => [asset?.id, useTimesheetTime, startAt, endAt]),
  activities: (entries) =>
    entries.map((entry) => [
      entry.activity?.id,
      entry.startAt,
      entry.endAt,
      entry.__typename === 'Break' && entry.minutes,
    ]),
  allowances: (allowances) => allowances.map(({ id }) => id),
  comments: (comments) => comments,
  capturedDocket: ({ number, filePath }) => [number, filePath],
  digitalDocket: ({ id }) => id,
}

const textOf = (content: EditedContent) =>
  JSON.stringify(
    Object.entries(contentOf).map(([field, read]) => {
      const value = content[field as EditedField]
      return value ? (read as (value: unknown) => unknown)(value) : null
    }),
  )

/** Whether two states of a timesheet differ in what its editor writes. */
export const differs = (one: EditedContent, other: EditedContent): boolean => textOf(one) !== textOf(other)
