import type { SubmittedDocket } from '#/dockets/list/docketCard'
import type { Activity, LegacyTimesheet } from '#/data/queryapi/records'
import type { Place, Reference, TimesheetPayload } from '#/data/queryapi/writes/payloads'
import { readByOneClock, rowRange } from '#/data/queryapi/legacyTime'
import { fetchLegacyActivities } from '#/data/queryapi/reads/things'
import { makeFormattedDate } from '#/util/dates'
import type { TimeRange } from '#/util/timeRanges'
import { spansOf, utcOffsetOf, type ClockSpan } from '#/util/typedTimes'
import { defaultBreakMinutes } from '../../creation/defaultTimes'

export interface ActivityRow {
  activity: Activity | null
  /** "HH:mm" */
  start_time: string
  end_time: string
}

/** A client, project or task as it was chosen. */
export interface ChosenRecord {
  id: number
  name: string
}
export interface ChosenTask extends ChosenRecord {
  assetsRequired?: boolean
}

/** A paper docket. */
export interface DocketPhoto {
  number: string
  image: {
    name: string
    /** A data address, or where the server has it. */
    url: string
    /** Its place in storage, when it was uploaded here. */
    s3Path?: string
  } | null
}

/** What is being written into the older form of a timesheet. Its times are read by the clock of the site. */
export interface TimesheetValues {
  /** "YYYY-MM-DD" */
  date: string
  client: ChosenRecord | null
  project: ChosenRecord | null
  task: ChosenTask | null
  assets: readonly Reference[]
  allowances: readonly number[]
  location: string
  comments: string
  activities: readonly ActivityRow[]
  /** What was planned, and what stood there before: they tell of a time after midnight. */
  planned?: readonly ClockSpan[]
  former?: readonly ClockSpan[]
  /** Of the site, in minutes; without it the device is there. */
  utcOffset?: number
  /** The activities are no longer those that the project suggests. */
  hasOwnActivities: boolean
  /** Minutes, as typed. */
  breakTime: string
  email: string
  /** A data address. */
  signature: string | null
  signatureName: string
  photo: DocketPhoto
  /** The digital one. */
  docket: SubmittedDocket | null
  /** When it was first handed in, by the servers' clock; it may not have arrived. */
  triedAt?: number
}

/** Something was written since the form was opened. */
export const hasChanges = (values: TimesheetValues, first: TimesheetValues): boolean =>
  (Object.keys(values) as (keyof TimesheetValues)[]).some((name) => values[name] !== first[name])

export const defaultActivityRow: ActivityRow = { activity: null, start_time: '08:00', end_time: '09:00' }
export const maxCommentLength = 1000

const timesOfDay = ({ startAt, endAt }: TimeRange) => ({
  start_time: startAt.slice(11, 16),
  end_time: endAt.slice(11, 16),
})

export const newDefaultActivityRow = async (
  projectId?: number,
  times?: Pick<ActivityRow, 'start_time' | 'end_time'>,
): Promise<ActivityRow> => {
  const [activity = null] = await fetchLegacyActivities({ projectId })
  return { ...defaultActivityRow, ...times, activity }
}

/** Beginning with what is known of it; `shift` has the times of a planned day, with their offsets. */
export async function newTimesheet(
  known: Partial<TimesheetValues> = {},
  shift?: { start_datetime: string; end_datetime: string },
): Promise<TimesheetValues> {
  const { date = makeFormattedDate().as('datePicker') } = known
  const { utcOffset, ranges } = readByOneClock(
    shift ? [{ startAt: shift.start_datetime, endAt: shift.end_datetime }] : [],
  )
  return {
    date,
    client: null,
    project: null,
    task: null,
    assets: [],
    allowances: [],
    location: '',
    comments: '',
    activities: [await newDefaultActivityRow(known.project?.id, ranges.map(timesOfDay)[0])],
    planned: spansOf(date, ranges),
    utcOffset,
    hasOwnActivities: false,
    breakTime: String(defaultBreakMinutes()),
    email: '',
    signature: null,
    signatureName: '',
    photo: { number: '', image: null },
    docket: null,
    ...known,
  }
}

/** On another day the clocks of the site may be an hour further: the device knows, if it is there. */
const offsetElsewhere = (date: string, utcOffset?: number) =>
  utcOffset === utcOffsetFor({ date }) ? undefined : utcOffset

/** Not everything that waits on the device knows the names. */
const chosen = (record: { id: number; name?: string } | null | undefined) =>
  record && { id: record.id, name: record.name ?? '' }

/** On the device a photo is kept without the beginning of a data address. */
const addressOf = (picture: string) =>
  /^(data|https?|blob):/.test(picture) ? picture : `data:image/png;base64,${picture}`

function photoOf({ docket }: LegacyTimesheet): DocketPhoto {
  const { number, image, s3Path } = (docket ?? {}) as Partial<NonNullable<typeof docket>> & {
    s3Path?: string
  }
  const url = image ? addressOf(image) : s3Path
  return { number: number ?? '', image: url ? { name: 'Uploaded.jpg', url, s3Path } : null }
}

/** What is there already, to be edited. */
export function valuesOf(timesheet: LegacyTimesheet): TimesheetValues {
  const date = timesheet.submitted_date?.slice(0, 10) ?? ''
  const { utcOffset, ranges } = readByOneClock(timesheet.timesheet_activities.map(rowRange))
  return {
    date,
    client: chosen(timesheet.client) ?? null,
    project: chosen(timesheet.project) ?? null,
    task: chosen(timesheet.task) ?? null,
    assets: timesheet.assets.map(({ id, name }) => ({ id, label: name })),
    allowances: timesheet.allowances.map(({ id }) => id),
    location: timesheet.location ?? '',
    comments: timesheet.comments ?? '',
    activities: timesheet.timesheet_activities.map(({ activity }, at) => ({
      activity,
      ...timesOfDay(ranges[at]!),
    })),
    former: spansOf(date, ranges),
    utcOffset: offsetElsewhere(date, utcOffset),
    hasOwnActivities: true,
    breakTime: String(Number(timesheet.break_time) || 0),
    email: '',
    signature: null,
    signatureName: '',
    photo: photoOf(timesheet),
    docket: timesheet.digital_dockets[0] ?? null,
  }
}

export const breakMinutes = ({ breakTime }: Pick<TimesheetValues, 'breakTime'>): number =>
  Math.max(0, Math.round(Number(breakTime) || 0))

function docketPayload({ number, image }: DocketPhoto): TimesheetPayload['docket'] {
  if (!image) return undefined
  const { name: filename, url, s3Path } = image
  if (s3Path) return { number, s3Path }
  return { number, image: { filename, data: url.slice(url.indexOf(',') + 1) } }
}

export interface SubmittedTimesheet extends Omit<TimesheetPayload, 'user'> {
  activities: NonNullable<TimesheetPayload['activities']>
}

/** The clocks may have changed since that day. */
export const utcOffsetFor = ({ date, utcOffset }: Pick<TimesheetValues, 'date' | 'utcOffset'>): number =>
  utcOffset ?? utcOffsetOf(`${date}T12:00`)

/** The rest is known of the shift. */
type Asked = Exclude<keyof TimesheetPayload, 'id' | 'user' | 'allocation' | 'order'>

/** What the form hands to whoever sends it. */
export const toPayload = (values: TimesheetValues, position?: Place) =>
  ({
    utcOffset: utcOffsetFor(values),
    submitted_date: values.date,
    client: chosen(values.client),
    project: chosen(values.project),
    task: chosen(values.task),
    assets: [...values.assets],
    allowances: values.allowances.map((id) => ({ id })),
    location: values.location,
    comments: values.comments,
    activities: values.activities.map(({ activity, start_time, end_time }) => ({
      activity,
      start_time,
      end_time,
    })),
    break_time: breakMinutes(values),
    email_summary: values.email ? { recipient: values.email } : null,
    signature: values.signature
      ? { name: values.signatureName.trim(), image: { data: values.signature, filename: 'signature.png' } }
      : undefined,
    docket: docketPayload(values.photo),
    digital_docket: values.docket,
    checkin_geolocation: position && { latitude: position.latitude, longitude: position.longitude },
  }) satisfies SubmittedTimesheet & { [Of in Asked]: unknown }
