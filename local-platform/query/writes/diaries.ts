/*
 * Takes in a whole signed site diary and writes it with its timesheets, materials, notes and
 * signatures. `signOlderDiary` first checks supervision, the diary's order, an earlier signature
 * and overlapping times, and only then writes, all inside one `work.together`. The sent lists of
 * timesheets and materials replace what the diary has: records missing from a list leave the
 * diary, rows with an id change and rows without one are added. New records carry the diary's id,
 * by which the next save finds them again.
 */
import { Refusal } from '../../http'
import { changeDiary, diaryOf, signDiary } from '../../world/diaries'
import { breakMinutes, isBreak, span } from '../../world/hours'
import { needSupervision } from '../../world/orders'
import { dayOf, instant } from '../../world/times'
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
  /**
   * Picks the worker of a new timesheet; for a row with an id it only serves the overlap check.
   */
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

/**
 * Times that overlap other timesheets refuse the diary as a whole and are told beside the error. Only an update may take the
 * place of what somebody has signed.
 */
export function signOlderDiary(asked: Asked, how: 'create' | 'submit' | 'update', input: DiaryInput): Fields {
  const { work, user } = asked
  const order = needSupervision(work, user, Number(input.order))
  const date = dayOf(input.site_diary_date)
  // Without an id, the diary is looked up by order and day, so signing the same day again meets
  // the earlier diary.
  const known = input.id
    ? work.diaries.need(Number(input.id))
    : work.diaries.find((diary) => diary.orderId === order.id && diary.date === date)
  if (known && known.orderId !== order.id) throw new Refusal(409, 'The site diary belongs to another order')
  if (how !== 'update' && known?.submission)
    throw new Refusal(409, 'Somebody has signed the site diary of this order and day already')

  const rows = input.timesheets ?? []
  const overlaps = rows.flatMap(({ id, user: worker, start_datetime, end_datetime }) =>
    overlapping(asked, [worker], asked.time(start_datetime), asked.time(end_datetime), id).filter(
      ({ timesheet }) => {
        // One that the same diary moves out of the way.
        const other = rows.find((row) => row.id === (timesheet as { id: number }).id)
        // Compares with the new times of that row, not its stored ones, and touching ends are no
        // overlap: if one row now ends at 12:00, another for the same worker may start at 12:00.
        // The sent texts are compared as they stand, so the rows need to write their times in one
        // format.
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
    const diary = known ?? diaryOf(work, order.id, date)
    changeDiary(work, user, diary, contentOf(asked, input))
    // An absent list leaves the timesheets alone, while an empty one counts as a list and clears
    // them all from the diary.
    if (input.timesheets) replaceTimesheets(asked, diary, input.timesheets)
    if (input.material_transactions) replaceMaterials(asked, diary, input.material_transactions)
    // A client's name counts only together with a signature; without the picture no client is
    // recorded.
    const clientSignature = keptPicture(asked, 'signatures', input.client_signature)
    signDiary(work, user, diary, {
      at: asked.now(),
      signature: keptPicture(asked, 'signatures', input.signature),
      client: clientSignature
        ? { name: input.client_signature_name ?? '', signature: clientSignature }
        : null,
      weather: input.weather_data?.map(readingOf) ?? diary.weather,
    })
    asked.mail(input.contact_emails, `Site diary ${diary.date}`, order.name)
    return { id: diary.id, overlapping_activities: [] }
  })
}

/**
 * Holds only the fields that were sent, so `changeDiary` isn't handed a value for the others.
 * Notes are replaced as a whole and get new ids each time.
 */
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
  // New rows put undefined in this list, which matches no stored id. With 4 and 5 stored and rows
  // for 4 and a new one, 5 leaves the diary, 4 is changed and the new row is added.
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
  // Unlike timesheets, materials left out of the list are removed whoever wrote them.
  for (const { id } of materialTransactions.where(({ siteDiaryId }) => siteDiaryId === diary.id))
    if (!kept.includes(id)) materialTransactions.remove(id)
  rows.forEach((row) => saveMaterial(asked, diary, row))
}

/** Without activities only the times are told: where they are the same, the work in them is as well. */
function entriesOf(asked: Asked, row: TimesheetRow): TimesheetFields['entries'] {
  const { work } = asked
  // The stored timesheet matters only when no activities were sent; sent activities, even an empty
  // list, rewrite the entries.
  const known = row.activities ? undefined : work.timesheets.get(row.id)
  const { startAt, endAt } = known ? span(known) : {}
  // Seconds are dropped, so 7:00:00 and 7:00:40 are the same start.
  const minuteOf = (time: string) => Math.floor(instant(time) / 60_000)
  const isSame = (there: string | null | undefined, told: string) =>
    !!there && minuteOf(there) === minuteOf(asked.time(told))
  const hasSameTimes = isSame(startAt, row.start_datetime) && isSame(endAt, row.end_datetime)
  // The minutes of timed breaks are told beside them.
  const hasTimedBreak = row.activities?.some(({ activity, start_datetime }) =>
    isBreak(work, { activityId: Number(activity), startAt: start_datetime }),
  )
  // A timed break already lies among the activities, so adding `break_time` too would count it
  // twice.
  const pause = hasTimedBreak ? 0 : Number(row.break_time ?? 0)
  if (known && hasSameTimes && breakMinutes(work, known) === pause) return undefined

  // Stands in for the work when no activity was named; the `!` relies on a system activity other
  // than Break being there.
  const general = work.activities.find(({ isSystem, name }) => isSystem && name !== 'Break')!
  const labour = row.activities?.length
    ? row.activities
    : [{ activity: general.id, start_datetime: row.start_datetime, end_datetime: row.end_datetime }]
  // When only the break differs, the recorded work stays and just the break is swapped: 7:00 to
  // 15:00 told again with 45 minutes instead of 30 keeps the work entries. Otherwise the entries
  // are built anew from what was sent.
  return [
    ...(known && hasSameTimes
      ? known.entries.filter((entry) => !isBreak(work, entry))
      : labour.map(({ activity, start_datetime, end_datetime }) => ({
          activityId: Number(activity),
          startAt: asked.time(start_datetime),
          endAt: asked.time(end_datetime),
          minutes: null,
        }))),
    ...breakOf(asked, pause),
  ]
}

function saveTimesheet(asked: Asked, diary: SiteDiary, row: TimesheetRow) {
  const { work, user } = asked
  const assetIds = (row.assets ?? []).map(Number)
  // Joined ids are compared, so the order matters: 3,5 sent as 5,3 counts as a change, and the
  // assets lose their times.
  const known = work.timesheets.get(row.id)?.assetTimes.map(({ assetId }) => assetId)
  const fields: TimesheetFields = {
    roleId: Number(row.task),
    entries: entriesOf(asked, row),
    // Only which assets there are is told: the same ones keep their times.
    assetTimes:
      known?.join() === assetIds.join()
        ? undefined
        : assetIds.map((assetId) => ({ assetId, startAt: null, endAt: null })),
    allowanceIds: (row.allowances ?? []).map(Number),
  }
  // An existing timesheet keeps its worker, date and order, as only `fields` is passed on.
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
  // Runs for changed rows too: it ties a worker's own timesheet to the diary, so the next
  // `replaceTimesheets` finds it.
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

/**
 * The casts check nothing, so the values pass through as they were sent. `??` turns an absent
 * reading into null but keeps 0, so a dry day stays at 0 mm of rain.
 */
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
