import { DateTime } from 'luxon'
import { AppStore } from '#/state/stores/AppStore'
import { DataStore } from '../stores/DataStore'
import type { EntityId } from '../stores/entityTypes'
import { makeFormattedDate, padTwoDigits } from '#/util/dates'
import { nextMillisId } from '#/util/ids'
import type { OfflineRecords } from './lists/offlineLists'
import { getLegacyTotalTime } from '../legacyTime'
import type { LegacyAllocation } from '../records'
import type { CheckOutPayload, PhotoDocket, TimesheetChange, TimesheetPayload } from '../writes/payloads'

/** A timesheet that only this device has, in the shape of the server's. */
export type OfflineTimesheet = OfflineRecords['timesheets']

/** The photo of a paper docket; its address in storage when it was uploaded before the connection went. */
export interface OfflinePhotoDocket {
  id: number
  number: string | null
  comments: string | null
  image: string | null
  docket_date: string | null
  s3Path?: string
}

const now = () => makeFormattedDate().as('apiPost')
/** "HH:mm" of today, with its offset. As text: in the night in which the clock is put forward an hour is missing. */
const today = (time: string | undefined) =>
  time ? now().replace(/T.{8}/, `T${time.padStart(5, '0')}:00`) : null

const toDocket = (id: number, docket: PhotoDocket): OfflinePhotoDocket => ({
  id,
  number: docket.number ?? '',
  comments: docket.comments ?? '',
  image: docket.image?.data ?? '',
  docket_date: docket.date ?? '',
  s3Path: docket.s3Path,
})

/** What a timesheet made on a form of its own and one made at a check-out have in common. */
function common(
  id: number,
  payload: Pick<
    TimesheetPayload,
    'allowances' | 'assets' | 'break_time' | 'digital_docket' | 'docket' | 'signature'
  >,
) {
  const { allowances, assets, break_time, digital_docket, docket, signature } = payload
  return {
    id,
    allowances: (allowances ?? []).map((allowance) => DataStore.allowances.get(allowance.id) ?? allowance),
    assets: assets ?? [],
    break_time: String(break_time ?? 0),
    docket: docket ? toDocket(id, docket) : undefined,
    digital_dockets: digital_docket ? [digital_docket] : [],
    is_approved: false,
    signature: signature?.image.data,
    signature_name: signature?.name,
    creation_time: now(),
  }
}

/** A supervisor also writes timesheets for others. */
const nameOf = (userId: EntityId) =>
  Number(userId) === Number(AppStore.user?.user_id)
    ? AppStore.user?.fullName
    : DataStore.users.get(userId)?.full_name

export function makeOfflineTimesheet(payload: TimesheetPayload): OfflineTimesheet {
  const { activities = [] } = payload
  const record = {
    ...common(Number(payload.id ?? nextMillisId()), payload),
    allocation: payload.allocation,
    comments: payload.comments,
    client: payload.client,
    end_time: today(activities.at(-1)?.end_time),
    location: payload.location,
    modified_time: now(),
    order: payload.order,
    project: payload.project,
    start_time: today(activities[0]?.start_time),
    submitted_date: payload.submitted_date,
    task: payload.task,
    timesheet_activities: activities.map((activity, place) => ({
      id: place,
      ...activity,
      start_time: today(activity.start_time),
      end_time: today(activity.end_time),
    })),
    total_time: activities.length > 0 ? getLegacyTotalTime(activities, payload.break_time ?? 0) : undefined,
    user: { id: payload.user.id, full_name: nameOf(payload.user.id) },
  }
  return record as unknown as OfflineTimesheet
}

/** "HH:mm" as it stands in the text, wherever the device is by now. */
export const timeOfDay = (time: string | null) => time?.slice(11, 16) ?? ''

/** The fields of the record that a field of a change shows in, when they are not the one of its name. */
const shownIn: Record<string, string[]> = {
  activities: ['timesheet_activities', 'start_time', 'end_time', 'total_time'],
  break_time: ['break_time', 'total_time'],
  digital_docket: ['digital_dockets'],
  signature: ['signature', 'signature_name'],
}

/** Lays a change over a timesheet as the device has it. */
export function changeOfflineTimesheet(
  stored: OfflineTimesheet | undefined,
  change: TimesheetChange,
): OfflineTimesheet {
  const user = { id: AppStore.user!.user_id }
  const record = stored ?? makeOfflineTimesheet({ id: change.id, user })
  const made = makeOfflineTimesheet({
    user,
    activities: record.timesheet_activities.map((row) => ({
      ...row,
      start_time: timeOfDay(row.start_time),
      end_time: timeOfDay(row.end_time),
    })),
    break_time: Number(record.break_time),
    ...change,
  })
  const given = Object.entries(change).filter(([name, value]) => name !== 'user' && value !== undefined)
  const changed = new Set(['modified_time', ...given.flatMap(([name]) => shownIn[name] ?? [name])])
  return {
    ...record,
    ...Object.fromEntries(Object.entries(made).filter(([name]) => changed.has(name))),
    changes: { ...record.changes, ...change },
  }
}

/** The worked time as "HH:mm"; a whole day is taken off. */
function workedTime(from: string | null, to: string, breakMinutes: number): string {
  const worked = from ? DateTime.fromISO(to).diff(DateTime.fromISO(from)).as('minutes') : 0
  const minutes = Math.max(0, Math.round(worked) - breakMinutes) % 1440
  return `${padTwoDigits(Math.floor(minutes / 60))}:${padTwoDigits(minutes % 60)}`
}

export function makeCheckOutTimesheet(
  { id, check_in_time, order, order_task, user }: LegacyAllocation,
  payload: CheckOutPayload,
): OfflineTimesheet {
  const record = {
    ...common(nextMillisId(), payload),
    allocation: { id },
    order: { id: order.id, description: order.description },
    client: order.client && { id: order.client.id, name: order.client.name },
    task: { id: order_task.task.id, name: order_task.task.name },
    project: order.project ? { id: order.project.id, name: order.project.name } : undefined,
    user: { id: Number(user?.id ?? payload.user.id) },
    comments: payload.comments ?? '',
    email_summary: payload.email_summary,
    start_time: check_in_time,
    end_time: payload.check_out_time,
    location: '',
    total_time: workedTime(check_in_time, payload.check_out_time, payload.break_time ?? 0),
    modified_time: '',
    submitted_date: '',
    timesheet_activities: [],
  }
  return record as unknown as OfflineTimesheet
}
