import { repeatable } from '#/data/clients/ApiClient'
import { decideAsShown, type Changed } from '#/data/asShown'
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
import { findSignedSiteDiary, getOrderAllocationsAnew, readSiteDiaryAnew } from '#/data/queryapi/reads'
import type { NotRead } from '#/data/reading'
import { t } from '#/foundation/texts/translator'
import { isServerId } from '#/offline/isServerId'
import { textOf } from '#/state/edits'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { inThisSession } from '#/state/session'
import type { DiaryEditing } from '../loading/DiaryEditing'
import { dropDraft, openEditing } from '../loading/drafts'
import { toDiary } from '../loading/toDiary'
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
  /** Somebody else's diary of that order and day. */
  | { success: false; signedMeanwhile: number }

type Emails = readonly string[]

const create = ({ diary }: DiaryEditing, emails: Emails) =>
  buildSiteDiaryCreate(diary, emails, SiteDiaryStore.selectedOrderStore?.weather)

/** Quantities are written into the diary's record, which has to be there before it is handed in. */
async function sendNew(editing: DiaryEditing, emails: Emails): Promise<SentDiary> {
  const here = inThisSession()
  const { diary, id: draft } = editing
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
function sendChanged(
  id: number,
  { diary, sent, id: draft }: DiaryEditing,
  emails: Emails,
): Promise<SentDiary> {
  const versions = sent.map((version) => buildSiteDiaryUpdate(id, version, emails))
  return updateSiteDiary(buildSiteDiaryUpdate(id, diary, emails), versions, siteOffset(diary), draft)
}

/** What goes out without an answer may have arrived. */
async function sendNoted(editing: DiaryEditing, send: () => Promise<SentDiary>): Promise<SentDiary> {
  const here = inThisSession()
  const takeBack = editing.noteSent()
  void editing.keep()
  const result = await here(send())
  if (!result.success && !(await here(findTry(editing.id)))) takeBack()
  return result
}

/** What the server has of the diary by now. */
interface Found {
  quantity?: SavedQuantity | null
  /** None of a new diary. */
  id?: number
  signedMeanwhile?: number
  objection?: string
}

function joinWith(editing: DiaryEditing, newest: Awaited<ReturnType<typeof readSiteDiaryAnew>>): Found {
  if (!newest) return { objection: t('siteDiary.loadFailed') }
  const contested = editing.takeUp(toDiary(newest)).join(', ')
  return { id: newest.id, objection: contested && t('siteDiary.changedByOther.message', contested) }
}

async function lookForSigned(editing: DiaryEditing): Promise<Found> {
  const newest = await inThisSession()(readSiteDiaryAnew(Number(editing.id)))
  return joinWith(editing, newest)
}

async function lookForNew(editing: DiaryEditing, emails: Emails): Promise<Found> {
  const here = inThisSession()
  const { diary, id: draft } = editing
  const day = [diary.order.id, diary.date] as const
  const [signed, allocations, tried] = await here(
    Promise.all([
      findSignedSiteDiary(...day),
      getOrderAllocationsAnew(...day),
      findTry(draft),
      awaitWeather(),
    ]),
  )
  if (!signed) {
    if (!tried) editing.takeUpWorkers(allocations)
    return {}
  }
  if (!tried || !(await here(hasArrived(tried)))) return { signedMeanwhile: signed.id }
  if (saysTheSame(tried, create(editing, emails))) return {}
  return joinWith(editing, await here(readSiteDiaryAnew(signed.id)))
}

/** What stands over the signatures: they are given for nothing else. `quantity`: of the order's output, done that day. */
export const contentOf = (diary: Diary, quantity?: SavedQuantity | null): string =>
  textOf([tellDiary(diary), tellDayQuantity(quantity)])

/**
 * Sends the open diary if it still says what was signed: `content` is from when the signatures were drawn. A draft is gone as
 * soon as the server has it.
 */
export async function sendSiteDiary(draft: string, emails: Emails, content: string): Promise<SignedDiary> {
  const here = inThisSession()
  const editing = openEditing()!
  const signed = await here(
    decideAsShown<Found, SignedDiary>({
      name: 'orderDiary',
      shown: content,
      async read() {
        const hasQuantity = FeatureFlags.appEnableQuantities.isEnabled()
        const [found, quantity] = await here(
          Promise.all([
            isServerId(draft) ? lookForSigned(editing) : lookForNew(editing, emails),
            hasQuantity ? readDayQuantity(editing.diary) : undefined,
          ]),
        )
        return { ...found, quantity }
      },
      objection: ({ objection }) =>
        SiteDiaryStore.selectedOrderStore?.approvedTimesheetCount
          ? t('siteDiary.approvedTimesheets')
          : objection,
      show: ({ quantity }) => contentOf(editing.diary, quantity),
      send: async ({ id, signedMeanwhile }) =>
        signedMeanwhile
          ? { success: false, signedMeanwhile }
          : here(
              sendNoted(editing, () => (id ? sendChanged(id, editing, emails) : sendNew(editing, emails))),
            ),
    }),
  )
  if (signed.success) dropDraft(draft)
  return signed
}
