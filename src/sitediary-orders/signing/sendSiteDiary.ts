import { repeatable } from '#/data/clients/ApiClient'
import { initialiseSiteDiaryEntry } from '#/data/dashboard/documents'
import { runMutation } from '#/data/dashboard/runMutation'
import {
  addSiteDiary,
  findTry,
  hasArrived,
  saysTheSame,
  submitSiteDiary,
  triedVersions,
  updateSiteDiary,
  type DiaryTimesheet,
  type SentDiary,
} from '#/data/queryapi/writes/siteDiaries'
import { findSignedSiteDiary, getOrderAllocations, getSiteDiaryData } from '#/data/queryapi/reads'
import { t } from '#/foundation/texts/translator'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { textOf } from '#/state/edits'
import { inThisSession } from '#/state/session'
import { changedByWorkers, dropDraft } from '../loading/drafts'
import { setSubmittedSiteDiaryData } from '../loading/submittedDiary'
import { formatMinutesAs12Hour } from '../models/diaryTime'
import { SiteDiaryEditState } from '../models/SiteDiaryEditState'
import { SiteDiaryStore, SiteDiaryStoreClass } from '../models/SiteDiaryStore'
import type { TimeBlock } from '../models/TimeBlock'
import { awaitWeather } from '../weather/siteWeather'
import { buildSiteDiaryCreate, buildSiteDiarySubmit, buildSiteDiaryUpdate } from './diaryInput'
import { layOver, type List } from './layOver'

/** Quantities are written into the diary's record, which has to be there before it is handed in. */
async function submitWithRecord(draft: string, emails: readonly string[]): Promise<SentDiary> {
  const here = inThisSession()
  const variables = {
    date: SiteDiaryStore.dateText,
    orderDbId: SiteDiaryStore.siteDiarySummary.order!.id,
  }
  const { success, data, error } = await here(
    runMutation(initialiseSiteDiaryEntry, { variables, sending: repeatable }),
  )
  const id = data?.initialiseSiteDiary?.siteDiary?.siteDiaryDbId
  if (!success || !id) return { success: false, error, overlaps: [] }
  return here(submitSiteDiary(buildSiteDiarySubmit(id, emails), SiteDiaryStore.utcOffset, draft))
}

export type SignedDiary =
  | SentDiary
  /** Nothing went out: the server could not be asked, which the user has been told. */
  | { success: false; isTold: true }
  /** Others have changed the same, as the text says. It goes out when the user signs again. */
  | { success: false; clashes: string }
  /** Somebody else's diary of that order and day. */
  | { success: false; signedMeanwhile: number }

const hoursOf = ({ worker, time }: TimeBlock) =>
  `${worker.name} ${formatMinutesAs12Hour(time.start)} - ${formatMinutesAs12Hour(time.end)}`

const hoursSent = ({ user, start_datetime, end_datetime, break_time, activities }: DiaryTimesheet) =>
  textOf([user, start_datetime, end_datetime, break_time, activities])

/** What somebody else has written in their place, for its user to compare. */
function describe(list: List | 'weather', row: Record<string, unknown>, newest: SiteDiaryStoreClass): string {
  const { orderTasks, materialTransactions } = newest.selectedOrderStore!
  const { id, weather, description } = row as { id?: number; weather?: string; description?: string }
  if (list === 'timesheets') {
    const block = orderTasks
      .flatMap((orderTask) => [...orderTask.timeBlocks, ...orderTask.furtherBlocks])
      .find(({ timesheet }) => timesheet?.id === id)
    return block ? hoursOf(block) : t('Timesheet')
  }
  const item = materialTransactions.find((one) => one.id === String(id))
  if (list === 'material_transactions')
    return item
      ? `${item.material.name} ${item.quantity}`
      : t('siteDiary.materialTransactions.accordionTitle')
  if (list === 'additional_answers') return t('siteDiary.additionalQuestions')
  return weather ?? description ?? t(list === 'notes' ? 'siteDiary.notes' : 'siteDiary.weather')
}

/**
 * Only what its user has changed goes out, over what the server has by now. `id` is the server's: a new diary that has
 * arrived without an answer was begun with nothing.
 */
async function signOver(id: number, draft: string, emails: readonly string[]): Promise<SignedDiary> {
  const here = inThisSession()
  const [diary, tried] = await here(Promise.all([getSiteDiaryData(id), findTry(draft)]))
  if (diary === null) return { success: false, isTold: true }
  if (!diary) return { success: false, error: t('siteDiary.loadFailed'), overlaps: [] }
  const newest = new SiteDiaryStoreClass()
  setSubmittedSiteDiaryData(newest, diary)
  const own = buildSiteDiaryUpdate(id, emails)
  const tries = (tried ? triedVersions(tried) : []) as (typeof own)[]
  const { loadedContent } = SiteDiaryEditState
  const clashes: string[] = []
  const content = layOver(
    {
      before: loadedContent ? (JSON.parse(loadedContent) as typeof own) : undefined,
      tries,
      own,
      newest: buildSiteDiaryUpdate(id, [], newest),
    },
    (list, row) => clashes.push(describe(list, row, newest)),
  )
  const shown = own.timesheets.map(hoursSent)
  const unseen = content.timesheets
    .filter((row) => !shown.includes(hoursSent(row)))
    .map((row) => describe('timesheets', { ...row }, newest))
    .filter((text) => !clashes.includes(text))
  const told = SiteDiaryEditState.tellOnce(clashes) ?? SiteDiaryEditState.tellHoursOnce(unseen)
  if (told) return { success: false, clashes: told }
  return here(updateSiteDiary(content, [own, ...tries], SiteDiaryStore.utcOffset, draft))
}

async function signNew(draft: string, emails: readonly string[]): Promise<SignedDiary> {
  const here = inThisSession()
  const { dateText: date, siteDiarySummary } = SiteDiaryStore
  const orderId = siteDiarySummary.order!.id
  const [signed, allocations, tried] = await here(
    Promise.all([
      findSignedSiteDiary(orderId, date),
      getOrderAllocations({ orderId, date }),
      findTry(draft),
      awaitWeather(),
    ]),
  )
  if (signed === null || !allocations) return { success: false, isTold: true }
  if (signed && !(tried && (await here(hasArrived(tried)))))
    return { success: false, signedMeanwhile: signed.id }
  const input = buildSiteDiaryCreate(emails)
  if (signed && !saysTheSame(tried!, input)) return here(signOver(signed.id, draft, emails))
  const told = !tried && SiteDiaryEditState.tellOnce(changedByWorkers(allocations).map(hoursOf))
  if (told) return { success: false, clashes: told }
  return here(
    FeatureFlags.appEnableQuantities.isEnabled()
      ? submitWithRecord(draft, emails)
      : addSiteDiary(input, SiteDiaryStore.utcOffset, draft),
  )
}

/** Sends the open diary. A draft is gone as soon as the server has it. */
export async function sendSiteDiary(id: string, emails: readonly string[]): Promise<SignedDiary> {
  const here = inThisSession()
  const { isEditingSiteDiary } = SiteDiaryEditState
  const sent = await here(isEditingSiteDiary ? signOver(Number(id), id, emails) : signNew(id, emails))
  if (sent.success) dropDraft(id)
  return sent
}
