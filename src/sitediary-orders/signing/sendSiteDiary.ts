import { repeatable } from '#/data/clients/ApiClient'
import { withSecondTry } from '#/data/clients/patience'
import { decideAsShown, type Changed } from '#/data/writing/asShown'
import { initialiseSiteDiaryEntry } from '#/data/dashboard/documents'
import { runMutation } from '#/data/dashboard/runMutation'
import {
  addSiteDiary,
  findTry,
  hasArrived,
  saysTheSame,
  submitSiteDiary,
  updateSiteDiary,
  type SentDiary,
} from '#/data/queryapi/writes/siteDiaries'
import type { NotRead } from '#/data/reading/reading'
import { t } from '#/foundation/texts/translator'
import { textOf } from '#/state/edits'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { inThisSession } from '#/state/session'
import type { DiaryEditing } from '../editing/DiaryEditing'
import { dropDraft, openEditing } from '../loading/drafts'
import { joinNewest, readNewest } from '../loading/newest'
import { siteOffset, type Diary } from '../models/Diary'
import {
  buildSiteDiaryCreate,
  buildSiteDiarySubmit,
  buildSiteDiaryUpdate,
  tellDiary,
} from '../models/diaryInput'
import { SiteDiaryStore } from '../models/SiteDiaryStore'
import type { SavedQuantity } from '../records/quantities/ActualQuantityForm'
import { readDayQuantity, tellDayQuantity } from '../records/quantities/readDayQuantity'
import { awaitWeather } from '../weather/siteWeather'

export type SignedDiary =
  | SentDiary
  /** Others have changed what was to be signed: it shows by now, and goes out when its user signs again. */
  | Changed
  | NotRead

type Emails = readonly string[]

const create = ({ diary }: DiaryEditing, emails: Emails) =>
  buildSiteDiaryCreate(diary, emails, SiteDiaryStore.selectedOrderStore?.weather)

/** Quantities are written into the diary's record, which has to be there before it is handed in. */
async function sendNew(editing: DiaryEditing, emails: Emails): Promise<SentDiary> {
  const here = inThisSession()
  const { diary, draft } = editing
  if (!FeatureFlags.appEnableQuantities.isEnabled())
    return here(addSiteDiary(create(editing, emails), siteOffset(diary), draft))
  const variables = { date: diary.date, orderDbId: diary.order.id }
  const { success, data, error } = await here(
    runMutation(initialiseSiteDiaryEntry, { variables, sending: repeatable }),
  )
  const id = data?.initialiseSiteDiary?.siteDiary?.siteDiaryDbId
  if (!success || !id) return { success: false, error, overlaps: [] }
  const weather = SiteDiaryStore.selectedOrderStore?.weather
  return here(submitSiteDiary(buildSiteDiarySubmit(id, diary, emails, weather), siteOffset(diary), draft))
}

/** `id`: the server's. */
const sendChanged = (id: number, { diary, draft }: DiaryEditing, emails: Emails): Promise<SentDiary> =>
  updateSiteDiary(buildSiteDiaryUpdate(id, diary, emails), siteOffset(diary), draft)

/** What goes out without an answer may have arrived. */
async function sendNoted(editing: DiaryEditing, send: () => Promise<SentDiary>): Promise<SentDiary> {
  const here = inThisSession()
  const takeBack = editing.noteSent()
  void editing.keep()
  const result = await here(send())
  if (!result.success && !(await here(findTry(editing.draft)))) takeBack()
  return result
}

/** What the server has of the diary by now. */
interface Found {
  quantity?: SavedQuantity | null
  /** Of one that somebody has signed. */
  id?: number
  objection?: string
}

async function lookAnew(editing: DiaryEditing, emails: Emails): Promise<Found> {
  const here = inThisSession()
  const wasNew = !editing.signedId
  // Ahead of the look: others go on meanwhile.
  if (wasNew) await here(awaitWeather())
  const tried = await here(findTry(editing.draft))
  const isThere = tried && (await here(hasArrived(tried)))
  const hasQuantity = FeatureFlags.appEnableQuantities.isEnabled()
  const [newest, quantity] = await here(
    Promise.all([readNewest(editing), hasQuantity ? readDayQuantity(editing.diary) : undefined]),
  )
  const { signed, allocations } = newest
  if (!signed && !allocations) return { objection: t('siteDiary.loadFailed') }
  const isOwn = signed && isThere
  // Only the answer is missing.
  if (isOwn && saysTheSame(tried, create(editing, emails))) return { quantity }
  const contested = joinNewest(editing, newest, true)
  const isSignedMeanwhile = signed && wasNew && !isOwn
  const objection = contested || (isSignedMeanwhile ? t('decision.changed') : undefined)
  return { id: signed?.id, quantity, objection }
}

/** What stands over the signatures: they are given for nothing else. `quantity`: of the order's output, done that day. */
export const contentOf = (diary: Diary, quantity?: SavedQuantity | null): string =>
  textOf([tellDiary(diary), tellDayQuantity(quantity)])

/**
 * Sends the open diary if it still says what was signed: `content` is from when the signatures were drawn. A draft is gone as
 * soon as the server has it.
 */
export async function sendSiteDiary(emails: Emails, content: string): Promise<SignedDiary> {
  const here = inThisSession()
  const editing = openEditing()!
  const sign = () =>
    decideAsShown<Found, SignedDiary>({
      name: 'orderDiary',
      shown: content,
      read: () => lookAnew(editing, emails),
      objection: ({ objection }) =>
        SiteDiaryStore.selectedOrderStore?.approvedTimesheetCount
          ? t('siteDiary.approvedTimesheets')
          : objection,
      show: ({ quantity }) => contentOf(editing.diary, quantity),
      send: ({ id }) =>
        here(sendNoted(editing, () => (id ? sendChanged(id, editing, emails) : sendNew(editing, emails)))),
    })
  const signed = await here(
    withSecondTry(
      sign,
      async (answer) => 'overlaps' in answer && !!(await here(findTry(editing.draft))),
      (again) => !('status' in again) || 'isChanged' in again,
    ),
  )
  if (signed.success) dropDraft(editing.draft)
  return signed
}
