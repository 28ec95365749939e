/*
 * Keeps the site diaries of orders: finding or making one, changing, signing and deleting it,
 * linking timesheets and adding up reported amounts. A diary's state is not stored but read from
 * three of its fields, so each write has to leave those fields consistent. Edits and signatures
 * both pass through `changeDiary`, which checks supervision and clears the old sign-off. The
 * totals count diaries in whatever state they are.
 */
import { Refusal } from '../http'
import type { TenantUser } from '../people'
import { needSupervision } from './orders'
import type { Order, SiteDiary, WeatherReading } from './types'
import type { Work } from './Work'

export type DiaryState = 'NOT_STARTED' | 'PENDING_SUBMISSION' | 'SUBMITTED' | 'APPROVED'

/**
 * The checks go from the earliest stage to the latest, so a diary that was never modified is not
 * started whatever else it holds. A client entry counts only once there is a submission.
 */
export function diaryState({ modifiedAt, submission, client }: SiteDiary): DiaryState {
  if (!modifiedAt) return 'NOT_STARTED'
  if (!submission) return 'PENDING_SUBMISSION'
  return client ? 'APPROVED' : 'SUBMITTED'
}

/** The one diary of an order and day, whichever design or API asks; made when there is none, but not yet started. */
export function diaryOf(work: Work, orderId: number, date: string): SiteDiary {
  // The result is dropped; the call is there to check the order before a diary is made for it.
  work.orders.need(orderId)
  const found = work.diaries.find((diary) => diary.orderId === orderId && diary.date === date)
  return (
    found ??
    work.diaries.add({
      orderId,
      date,
      createdAt: work.stamp(),
      createdBy: null,
      modifiedAt: null,
      submission: null,
      client: null,
      notes: [],
      manualWeather: null,
      weather: [],
      answers: null,
      quantity: null,
      progress: [],
    })
  )
}

/** Any change starts a diary, and re-opens one that was signed. */
export function changeDiary(
  work: Work,
  by: TenantUser,
  { id, orderId, createdBy }: SiteDiary,
  changes: Partial<SiteDiary> = {},
): SiteDiary {
  // Comes before the write, so that a refusal leaves the diary as it was.
  needSupervision(work, by, orderId)
  // `changes` is spread first, so a caller can't keep an old signature or set its own modification
  // time. The first person to change the diary stays its creator.
  return work.diaries.change(id, {
    ...changes,
    createdBy: createdBy ?? by.userId,
    modifiedAt: work.stamp(),
    submission: null,
    client: null,
  })
}

interface SignOff {
  at: string
  signature: string | null
  client: SiteDiary['client']
  weather: Omit<WeatherReading, 'id'>[]
}

export function signDiary(work: Work, by: TenantUser, diary: SiteDiary, signOff: SignOff): SiteDiary {
  // An empty signature is refused as well as null, before anything is written.
  if (!signOff.signature) throw new Refusal(400, 'A site diary needs the signature of its supervisor')
  // Must come before the submission is stored, because it clears submission and client; the other
  // way round it would erase the new signature.
  const { id } = changeDiary(work, by, diary)
  // With no readings the spread adds nothing and the earlier weather stays; otherwise the new
  // readings replace all the old ones.
  return work.diaries.change(id, {
    submission: { at: signOff.at, userId: by.userId, signature: signOff.signature },
    client: signOff.client,
    ...(signOff.weather.length && {
      weather: signOff.weather.map((reading) => ({ ...reading, id: work.newId() })),
    }),
  })
}

/** With what supervisors have written into it. The workers' own timesheets stay, without a diary. */
export function deleteDiary(work: Work, by: TenantUser, id: number) {
  const diary = work.diaries.need(id)
  needSupervision(work, by, diary.orderId)
  for (const timesheet of work.timesheets.where(({ siteDiaryId }) => siteDiaryId === id)) {
    // A timesheet counts as the worker's own when its creator is the person whose hours it holds.
    if (timesheet.createdBy === timesheet.userId) work.timesheets.change(timesheet.id, { siteDiaryId: null })
    else work.timesheets.remove(timesheet.id)
  }
  for (const item of work.materialTransactions.where(({ siteDiaryId }) => siteDiaryId === id))
    work.materialTransactions.remove(item.id)
  work.diaries.remove(id)
}

export function linkTimesheets(work: Work, diary: SiteDiary, ids: number[]) {
  for (const id of ids) {
    const { orderId, date, siteDiaryId } = work.timesheets.need(id)
    if (orderId !== diary.orderId || date !== diary.date)
      throw new Refusal(409, `Timesheet ${id} belongs to another order or day`)
    // A timesheet already in this diary passes, so linking it twice does no harm.
    if (siteDiaryId && siteDiaryId !== diary.id)
      throw new Refusal(409, `Timesheet ${id} is in another site diary`)
    work.timesheets.change(id, { siteDiaryId: diary.id })
  }
}

/**
 * Ids that are linked to another diary are passed over without an error, unlike in
 * `linkTimesheets`.
 */
export function unlinkTimesheets(work: Work, diary: SiteDiary, ids: number[]) {
  for (const id of ids)
    if (work.timesheets.need(id).siteDiaryId === diary.id) work.timesheets.change(id, { siteDiaryId: null })
}

/**
 * Dates are compared as text, which is right only while they are written year first with padded
 * months and days.
 */
const until = (work: Work, orderId: number, date: string) =>
  work.diaries.where((diary) => diary.orderId === orderId && diary.date <= date)

/** How much of the order's output its diaries report, up to and including a day. */
export function outputUntil(work: Work, order: Order, date: string): { amount: number; percentage: number } {
  const amount = until(work, order.id, date).reduce((sum, { quantity }) => sum + (quantity?.amount ?? 0), 0)
  return { amount, percentage: percentOf(amount, order.output?.expectedAmount ?? 0) }
}

/**
 * Zero expected gives 0 rather than a division by zero. 45 of 180 gives 25, and 200 of 180 gives
 * 111, as nothing caps the result at 100.
 */
export const percentOf = (amount: number, expected: number): number =>
  expected ? Math.round((amount / expected) * 100) : 0

/** How much was done of one activity, up to and including a day. */
export const progressUntil = (work: Work, orderId: number, activityId: number, date: string): number =>
  until(work, orderId, date)
    .flatMap(({ progress }) => progress)
    .reduce((sum, entry) => sum + (entry.activityId === activityId ? entry.amount : 0), 0)
