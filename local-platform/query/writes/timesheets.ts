/*
 * Creates, changes, approves and mails timesheets sent in the form of the older screens.
 * `createTimesheet` and `updateTimesheet` let `fieldsOf` translate the input, which hands the work
 * and break to `entriesOf`, and then give the result to the world's own functions. A new timesheet
 * is submitted at once, a changed one only when a signature comes with it. Times of day are placed
 * on real days with the help of the shift and the entries already there.
 */
import { Refusal } from '../../http'
import { isBreak } from '../../world/hours'
import { dayOf } from '../../world/times'
import { addTimesheet, changeTimesheet, submitTimesheet, type TimesheetFields } from '../../world/timesheets'
import type { Timesheet, TimesheetEntry } from '../../world'
import { dateTimeAt, placeRows, spansOf } from '#/util/typedTimes'
import type { Asked } from '../asked'
import { teamTimesheets } from '../visible'
import { keptPicture } from './pictures'

/**
 * A record named by its id, which may arrive as a number or as text.
 */
export interface Reference {
  id: number | string
}

/** A timesheet as the older screens send it: times of day, a break in minutes, references by id. */
export interface TimesheetInput {
  id?: number
  user?: Reference
  allocation?: Reference | null
  order?: Reference | null
  task?: Reference | null
  client?: Reference | null
  project?: Reference | null
  submitted_date?: string
  activities?: { activity: Reference; start_time: string; end_time: string }[]
  break_time?: number | string | null
  assets?: Reference[] | null
  allowances?: Reference[] | null
  location?: string | null
  comments?: string | null
  checkin_geolocation?: { latitude: number; longitude: number } | null
  docket?: { number?: string; image?: unknown; s3Path?: string; date?: string; comments?: string } | null
  digital_docket?: Reference | null
  signature?: { image?: unknown; name?: string } | null
  email_summary?: { recipient?: string; subject?: string; body?: string } | null
}

/**
 * Entries are built here without an id.
 */
type Entry = Omit<TimesheetEntry, 'id'>

/**
 * Null, an absent reference and an empty id all give null. Without the test for '' an empty id
 * would become 0, because `Number('')` is 0. Other text that isn't a number gives NaN.
 */
export const idOf = (reference: Reference | null | undefined): number | null =>
  reference?.id == null || reference.id === '' ? null : Number(reference.id)

/** Older timesheets count as submitted from the start. */
export function createTimesheet(asked: Asked, input: TimesheetInput): Timesheet {
  const { work, user } = asked
  // Without a date the timesheet is for today, by the clock of `asked`.
  const date = input.submitted_date ?? dayOf(asked.now())
  // With an allocation, client and project are passed as undefined, even if they were sent.
  // Without a user the timesheet is the caller's own.
  const timesheet = addTimesheet(work, user, {
    ...fieldsOf(asked, input, date),
    date: dayOf(date),
    userId: idOf(input.user) ?? user.userId,
    allocationId: idOf(input.allocation),
    orderId: idOf(input.order),
    clientId: input.allocation ? undefined : idOf(input.client),
    projectId: input.allocation ? undefined : idOf(input.project),
  })
  return submit(asked, timesheet, input)
}

/** Only what was sent changes. One that can no longer be changed can still go by e-mail. */
export function updateTimesheet(asked: Asked, input: TimesheetInput): Timesheet {
  const { work, user } = asked
  const known = work.timesheets.need(Number(input.id))
  // Looks at the names that were sent, not at their values. Such a call goes round
  // `changeTimesheet` altogether, which is why it has its own check of who may read. An id alone
  // also ends here and changes nothing.
  if (Object.keys(input).every((name) => ['id', 'email_summary'].includes(name))) {
    if (known.userId !== user.userId && !teamTimesheets(asked).includes(known))
      throw new Refusal(403, 'You may not read this timesheet')
    mailTimesheet(asked, known, input)
    return known
  }
  // The stored date stands in when none is sent, and `known` lets the unsent half of the entries
  // survive.
  const timesheet = changeTimesheet(
    work,
    user,
    known.id,
    fieldsOf(asked, input, input.submitted_date ?? known.date, known),
  )
  // Date, client and project are not among what `fieldsOf` gives, so they are written in a second
  // step. It follows `changeTimesheet`, so a refusal thrown there comes before it.
  work.timesheets.change(known.id, {
    ...(input.submitted_date && { date: dayOf(input.submitted_date) }),
    // A shift settles for whom the work was.
    ...(!known.allocationId && input.client !== undefined && { clientId: idOf(input.client) }),
    ...(!known.allocationId && input.project !== undefined && { projectId: idOf(input.project) }),
  })
  // `submit` sends the mail itself, so returning here keeps it from going out twice.
  if (input.signature) return submit(asked, timesheet, input)
  mailTimesheet(asked, timesheet, input)
  return timesheet
}

export function approveTimesheet(asked: Asked, id: number): Timesheet {
  const { work } = asked
  const timesheet = work.timesheets.need(id)
  // The check depends on the order of the timesheet, not on whose timesheet it is.
  if (!asked.supervises(work.orders.get(timesheet.orderId)))
    throw new Refusal(403, 'Only a supervisor approves timesheets')
  return work.timesheets.change(id, { isApproved: true, modifiedBy: asked.user.userId })
}

/**
 * Shared by new timesheets and signed changes. A sent signature replaces both the picture and the
 * name, so one without a name sets the name to null; with none sent, both stay. The client's
 * signature is passed on unchanged.
 */
function submit(asked: Asked, timesheet: Timesheet, input: TimesheetInput): Timesheet {
  const { signature } = input
  mailTimesheet(asked, timesheet, input)
  return submitTimesheet(asked.work, asked.user, timesheet.id, {
    at: asked.now(),
    signature: signature ? keptPicture(asked, 'signatures', signature.image) : timesheet.signature,
    signatureName: signature ? (signature.name ?? null) : timesheet.signatureName,
    clientSignature: timesheet.clientSignature,
    clientSignatureName: timesheet.clientSignatureName,
  })
}

function mailTimesheet(
  asked: Asked,
  { userId, date }: Timesheet,
  { email_summary: email }: TimesheetInput,
): void {
  // No summary or no recipient means that no mail is wanted, which is no error.
  if (!email?.recipient) return
  // An empty body is kept as sent, while an empty subject below is replaced by "Timesheet".
  // Without a body the letter holds the worker's name and the date.
  const body = email.body ?? `${asked.work.nameOf(userId)}, ${date}`
  asked.mail(email.recipient, email.subject || 'Timesheet', body)
}

/**
 * Sets only the fields that were sent, so an absent key means "leave it". What null does differs:
 * it empties location and digital docket, turns comments into '', and is ignored for task, assets,
 * allowances and docket.
 */
function fieldsOf(asked: Asked, input: TimesheetInput, date: string, known?: Timesheet): TimesheetFields {
  const fields: TimesheetFields = {}
  if (input.task) fields.roleId = idOf(input.task)
  // Work and break share one list of entries, so sending either one rebuilds the whole list.
  if (input.activities || input.break_time !== undefined)
    fields.entries = entriesOf(asked, input, date, known)
  // An empty list passes this test and clears the assets. The times are null because the input
  // names assets without hours.
  if (input.assets)
    fields.assetTimes = input.assets.map((asset) => ({ assetId: idOf(asset)!, startAt: null, endAt: null }))
  if (input.allowances) fields.allowanceIds = input.allowances.map((allowance) => idOf(allowance)!)
  if (input.location !== undefined) fields.location = input.location
  if (input.comments !== undefined) fields.comments = input.comments ?? ''
  // The loose comparison lets a latitude of 0 through and stops null and undefined.
  if (input.checkin_geolocation?.latitude != null) fields.coordinates = input.checkin_geolocation
  if (input.digital_docket !== undefined) fields.digitalDocketId = idOf(input.digital_docket)
  if (input.docket) {
    // The inner `date` is the docket's own and hides the parameter of that name within this block.
    const { image, s3Path, number = '', date = null, comments = null } = input.docket
    const picture = keptPicture(asked, 'dockets', s3Path ?? image)
    // A picture or a number is enough to keep the docket. With neither, the field is set to null,
    // so an empty docket removes the former one.
    fields.capturedDocket = picture || number ? { number, picture, date, comments } : null
  }
  return fields
}

/** What isn't sent stays: the work, or the break beside it. */
function entriesOf(asked: Asked, input: TimesheetInput, date: string, known?: Timesheet): Entry[] {
  const { work } = asked
  // Splits the stored entries into breaks and the rest, in that order. A new timesheet has none,
  // so both lists are empty.
  const [breaks, labour] = [true, false].map((wanted) =>
    (known?.entries ?? []).filter((entry) => isBreak(work, entry) === wanted),
  )
  // With activities sent and no break, a stored break of 30 minutes stays beside the new rows. A
  // break of null or 0 removes it, as `breakOf` then gives no entry.
  return [
    ...(input.activities ? labourOf(asked, input, date, known) : labour),
    ...(input.break_time === undefined ? breaks : breakOf(asked, Number(input.break_time ?? 0))),
  ]
}

/**
 * Gives no entry for 0 or NaN. Otherwise the break is a length without start or end, tied to the
 * system's own activity named "Break", which has to exist.
 */
export function breakOf({ work }: Asked, minutes: number): Entry[] {
  if (!minutes) return []
  const pause = work.activities.find(({ isSystem, name }) => isSystem && name === 'Break')!
  return [{ activityId: pause.id, startAt: null, endAt: null, minutes }]
}

/**
 * Rows tell times of day only: one after midnight lies in the hours that are there, beside the shift, or beside the rows
 * above. A check-out brings moments.
 */
function labourOf(asked: Asked, input: TimesheetInput, date: string, known?: Timesheet): Entry[] {
  const { allocations, shifts } = asked.work
  const rows = input.activities!
  // An empty time would give no place to put the row, so one such row refuses the whole list.
  if (rows.some(({ start_time, end_time }) => !start_time || !end_time))
    throw new Refusal(400, 'An activity needs its start and end')
  // The stored timesheet's allocation goes before a sent one. Without an allocation or shift the
  // rows are placed by the stored entries and by each other.
  const shift = shifts.get(allocations.get(known?.allocationId ?? idOf(input.allocation))?.shiftId)
  // The spans are measured from the stored day, but `text` writes from the sent one. When a
  // timesheet moves to another date, its hours are therefore matched on the old day and written on
  // the new.
  const day = known?.date ?? dayOf(date)
  const text = (minutes: number) => `${dateTimeAt(dayOf(date), minutes)}:00`
  // Gives a start and end in minutes for each row, in the order of the rows, so the index `at`
  // below joins the two lists.
  const placed = placeRows(rows, spansOf(day, shift ? [shift] : []), spansOf(day, known?.entries ?? []))
  // Start and end are judged apart: one with a "T" is a full moment and is used as sent, while a
  // bare time takes its placed minutes.
  return rows.map(({ activity, start_time, end_time }, at) => ({
    activityId: idOf(activity)!,
    startAt: asked.time(start_time.includes('T') ? start_time : text(placed[at]!.start)),
    endAt: asked.time(end_time.includes('T') ? end_time : text(placed[at]!.end)),
    minutes: null,
  }))
}
