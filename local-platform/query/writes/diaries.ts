import { Refusal } from '../../http'
import { changeDiary, diaryOf, signDiary } from '../../world/diaries'
import { needSupervision } from '../../world/orders'
import { dayOf } from '../../world/times'
import { addTimesheet, changeTimesheet, type TimesheetFields } from '../../world/timesheets'
import type { SiteDiary, WeatherReading } from '../../world'
import type { Asked } from '../asked'
import type { WorkItemHours } from '../olderRecords'
import { RefusalWithData, type Fields } from '../execute'
import { overlapping } from '../lookups'
import { createCapturedDocket } from './materials'
import { keptPicture } from './pictures'
import { breakOf } from './timesheets'

interface TimesheetRow {
  id?: number
  user: number | string
  task: number | string
  start_datetime: string
  end_datetime: string
  activities?: { activity: number | string; start_datetime: string; end_datetime: string }[]
  break_time?: number
  allowances?: (number | string)[]
  assets?: (number | string)[] | null
  allocation?: number | string
  work_items?: WorkItemHours[]
}

interface MaterialRow {
  id?: number | null
  material: number | string
  quantity: number
  rate: number
  supplier?: number | string | null
  asset?: number | string | null
  comments?: string
  dockets?: { image?: unknown; number?: string; docket_date?: string }[]
}

/** The whole diary of an order and day, as a supervisor signs it. An absent field stays as it is, null empties it. */
export interface DiaryInput {
  id?: number
  order: number | string
  site_diary_date: string
  client_signature?: unknown
  client_signature_name?: string | null
  signature?: unknown
  weather?: string | null
  weather_data?: (Record<string, unknown> & { measured_at: string })[]
  timesheets?: TimesheetRow[]
  material_transactions?: MaterialRow[]
  notes?: { description?: string | null; attachment?: unknown }[]
  contact_emails?: string[]
  additional_answers?: unknown
}

/** Times that overlap other timesheets refuse the diary as a whole and are told beside the error. */
export function signOlderDiary(asked: Asked, input: DiaryInput): Fields {
  const { work, user } = asked
  const order = needSupervision(work, user, Number(input.order))
  const known = input.id ? work.diaries.need(Number(input.id)) : undefined
  if (known && known.orderId !== order.id) throw new Refusal(409, 'The site diary belongs to another order')

  const rows = input.timesheets ?? []
  const overlaps = rows.flatMap(({ id, user: worker, start_datetime, end_datetime }) =>
    overlapping(asked, [worker], asked.time(start_datetime), asked.time(end_datetime), id).filter(
      ({ timesheet }) => {
        // One that the same diary moves out of the way.
        const other = rows.find((row) => row.id === (timesheet as { id: number }).id)
        return !other || (other.start_datetime < end_datetime && start_datetime < other.end_datetime)
      },
    ),
  )
  if (overlaps.length)
    throw new RefusalWithData(409, 'Some times overlap other timesheets', {
      id: null,
      overlapping_activities: overlaps,
    })

  return work.together(() => {
    const diary = known ?? diaryOf(work, order.id, dayOf(input.site_diary_date))
    changeDiary(work, user, diary, contentOf(asked, input))
    if (input.timesheets) replaceTimesheets(asked, diary, input.timesheets)
    if (input.material_transactions) replaceMaterials(asked, diary, input.material_transactions)
    const clientSignature = keptPicture(asked, 'signatures', input.client_signature)
    signDiary(work, user, diary, {
      at: asked.now(),
      signature: keptPicture(asked, 'signatures', input.signature),
      client: clientSignature
        ? { name: input.client_signature_name ?? '', signature: clientSignature }
        : null,
      weather: (input.weather_data ?? []).map(readingOf),
    })
    asked.mail(input.contact_emails, `Site diary ${diary.date}`, order.name)
    return { id: diary.id, overlapping_activities: [] }
  })
}

function contentOf(asked: Asked, input: DiaryInput): Partial<SiteDiary> {
  const changes: Partial<SiteDiary> = {}
  if (input.weather !== undefined) changes.manualWeather = input.weather
  if (input.additional_answers !== undefined) changes.answers = JSON.stringify(input.additional_answers)
  if (input.notes)
    changes.notes = input.notes.map(({ description = null, attachment }) => ({
      id: asked.work.newId(),
      description,
      attachment: asked.storedFile(attachment),
    }))
  return changes
}

/** The list is the whole truth: what the supervisor wrote and has taken out is gone, a worker's own timesheet is let go. */
function replaceTimesheets(asked: Asked, diary: SiteDiary, rows: TimesheetRow[]) {
  const { timesheets } = asked.work
  const kept = rows.map(({ id }) => id)
  for (const { id, userId, createdBy } of timesheets.where(({ siteDiaryId }) => siteDiaryId === diary.id)) {
    if (kept.includes(id)) continue
    if (createdBy === userId) timesheets.change(id, { siteDiaryId: null })
    else timesheets.remove(id)
  }
  rows.forEach((row) => saveTimesheet(asked, diary, row))
}

function replaceMaterials(asked: Asked, diary: SiteDiary, rows: MaterialRow[]) {
  const { materialTransactions } = asked.work
  const kept = rows.map(({ id }) => id)
  for (const { id } of materialTransactions.where(({ siteDiaryId }) => siteDiaryId === diary.id))
    if (!kept.includes(id)) materialTransactions.remove(id)
  rows.forEach((row) => saveMaterial(asked, diary, row))
}

function saveTimesheet(asked: Asked, diary: SiteDiary, row: TimesheetRow) {
  const { work, user } = asked
  const general = work.activities.find(({ isSystem, name }) => isSystem && name !== 'Break')!
  const labour = row.activities?.length
    ? row.activities
    : [{ activity: general.id, start_datetime: row.start_datetime, end_datetime: row.end_datetime }]
  const fields: TimesheetFields = {
    roleId: Number(row.task),
    entries: [
      ...labour.map(({ activity, start_datetime, end_datetime }) => ({
        activityId: Number(activity),
        startAt: asked.time(start_datetime),
        endAt: asked.time(end_datetime),
        minutes: null,
      })),
      ...breakOf(asked, Number(row.break_time ?? 0)),
    ],
    assetTimes: (row.assets ?? []).map((id) => ({ assetId: Number(id), startAt: null, endAt: null })),
    allowanceIds: (row.allowances ?? []).map(Number),
  }
  const timesheet = row.id
    ? changeTimesheet(work, user, row.id, fields)
    : addTimesheet(work, user, {
        ...fields,
        date: diary.date,
        userId: Number(row.user),
        allocationId: row.allocation ? Number(row.allocation) : null,
        orderId: diary.orderId,
        siteDiaryId: diary.id,
      })
  if (row.work_items) asked.older.workItems.set(timesheet.id, row.work_items)
  work.timesheets.change(timesheet.id, { siteDiaryId: diary.id, completedAt: asked.now() })
}

function saveMaterial(asked: Asked, diary: SiteDiary, row: MaterialRow) {
  const { work, user } = asked
  const now = asked.now()
  const optional = (id: number | string | null | undefined) => (id ? Number(id) : null)
  const values = {
    materialId: work.materials.need(Number(row.material)).id,
    quantity: Number(row.quantity),
    rate: Number(row.rate),
    supplierId: optional(row.supplier),
    assetId: optional(row.asset),
    comments: row.comments ?? '',
    modifiedAt: now,
    capturedDocketIds: (row.dockets ?? []).map((docket) => createCapturedDocket(asked, docket)),
  }
  if (row.id) return work.materialTransactions.change(row.id, { ...values, modifiedBy: user.userId })
  return work.materialTransactions.add({
    ...values,
    orderId: diary.orderId,
    orderRoleId: null,
    siteDiaryId: diary.id,
    activityId: null,
    createdAt: now,
    createdBy: user.userId,
    modifiedBy: null,
  })
}

const readingOf = (
  reading: Record<string, unknown> & { measured_at: string },
): Omit<WeatherReading, 'id'> => ({
  measuredAt: reading.measured_at,
  timezone: (reading.timezone as string) ?? null,
  coordinates: (reading.coordinates as WeatherReading['coordinates']) ?? null,
  location: (reading.location as string) ?? null,
  description: (reading.description as string) ?? null,
  temperatureDegreesC: (reading.temperature as number) ?? null,
  rainMm: (reading.rain as number) ?? null,
  snowMm: (reading.snow as number) ?? null,
})
