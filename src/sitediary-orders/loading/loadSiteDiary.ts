import { when } from 'mobx'
import type { SubmittedSiteDiary } from '#/data/queryapi/records'
import {
  getOrderAllocations,
  getOrderAllocationsAnew,
  getSiteDiaryData,
  readSiteDiaryAnew,
} from '#/data/queryapi/reads'
import { tryReading } from '#/data/reading'
import { getAdditionalQuestions } from '#/forms/additional/questionsSetting'
import { t } from '#/foundation/texts/translator'
import { isServerId } from '#/offline/isServerId'
import { SiteDiaryProgressStore } from '#/offline/progressStores'
import { whileSessionLasts } from '#/state/session'
import { DialogStore } from '#/state/stores/DialogStore'
import { SiteDiaryEditState } from '../models/SiteDiaryEditState'
import { SiteDiaryStore } from '../models/SiteDiaryStore'
import { DiaryEditing } from './DiaryEditing'
import { listSiteDiaryDrafts, openEditing, readDraft } from './drafts'
import { openDiary, type Wanted } from './openDiary'
import { shortly } from './shortly'
import { toDiary } from './toDiary'
import { addCrew } from './workersHours'

/** Has the stores hold the diary of a route: a draft of the device, or one of the server. Fails when there is neither. */
export async function loadSiteDiary(id: string): Promise<void> {
  const { opening } = SiteDiaryEditState
  if (opening?.id === id) return opening.isDone
  if (!opening && SiteDiaryStore.siteDiarySummary.id === id) return
  await openDiary(id, async (wanted) => {
    await wanted(when(() => SiteDiaryProgressStore.isReady))
    if (!isServerId(id)) return restoreSiteDiaryDraft(id, wanted)
    return SiteDiaryProgressStore.get(id) ? restoreEdit(id, wanted) : loadSubmittedSiteDiary(id, wanted)
  })
}

/** What is known stays when it can't be asked for, as without a connection. */
async function renewActivities(): Promise<void> {
  const missing = [
    SiteDiaryStore.setDefaultActivity(),
    ...(SiteDiaryStore.breakActivity ? [] : [SiteDiaryStore.setBreakActivity()]),
  ]
  for (const { status, reason } of (await Promise.allSettled(missing)) as PromiseRejectedResult[])
    if (status === 'rejected') console.warn('[gt]: An activity of the site diary is not known:', reason)
}

/** Opens a draft; it lies on the device, and waits for no server. */
export async function restoreSiteDiaryDraft(id: string, wanted: Wanted): Promise<DiaryEditing> {
  const draft = readDraft(id)
  if (!draft) throw new Error(`The draft ${id} of a site diary is gone`)
  const { order, date, breakActivity, defaultActivity, additionalQuestions } = draft.diary
  SiteDiaryStore.takeActivities({ breakActivity, defaultActivity })
  const [allocations, questions] = await wanted(
    Promise.all([
      shortly(() => getOrderAllocations({ orderId: order.id, date })),
      additionalQuestions ?? shortly(() => getAdditionalQuestions('siteDiary')),
      shortly(renewActivities),
    ]),
  )
  const diary = { ...draft.diary, additionalQuestions: questions ?? null, ...SiteDiaryStore.activities }
  const editing = new DiaryEditing(id, { ...draft, diary }, false)
  editing.takeUpWorkers(allocations ?? [])
  return editing
}

/** Its user is told at once where others have changed the same: from here on it is theirs to see. */
function takeUp(editing: DiaryEditing, newest: SubmittedSiteDiary): void {
  const contested = editing.takeUp(toDiary(newest))
  if (contested.length > 0)
    void DialogStore.open({
      title: 'siteDiary.changedByOther.title',
      rawBody: t('siteDiary.changedByOther.message', contested.join(', ')),
    })
}

/** What somebody has changed in a diary that was handed in, over what others have made of it since. */
async function restoreEdit(id: string, wanted: Wanted): Promise<DiaryEditing> {
  const draft = readDraft(id)!
  const newest = await wanted(shortly(() => readSiteDiaryAnew(Number(id)).catch(() => undefined)))
  const editing = new DiaryEditing(id, draft, false)
  if (newest) takeUp(editing, newest)
  return editing
}

async function loadSubmittedSiteDiary(id: string, wanted: Wanted): Promise<DiaryEditing> {
  const questions = await wanted(getAdditionalQuestions('siteDiary'))
  const answer = await wanted(getSiteDiaryData(Number(id)))
  if (!answer) throw new Error(`Site diary ${id} could not be read`)
  const date = answer.site_diary_date.slice(0, 10)
  const allocations = await wanted(getOrderAllocations({ orderId: answer.order.id, date }))
  if (!SiteDiaryStore.breakActivity) await wanted(SiteDiaryStore.setBreakActivity())
  if (!SiteDiaryStore.defaultActivity) await wanted(SiteDiaryStore.setDefaultActivity())
  const found = toDiary(answer, allocations ?? [])
  const additionalQuestions = found.additionalQuestions ?? questions
  const diary = { ...found, additionalQuestions, ...SiteDiaryStore.activities }
  // What its user had written of the same day before somebody else was quicker.
  const own = listSiteDiaryDrafts().find(
    ({ item, savedId }) =>
      item.date === date && item.order.id === answer.order.id && readDraft(savedId)!.before,
  )
  if (!own) return new DiaryEditing(id, { diary, before: diary, sent: [] }, false)
  const draft = readDraft(own.savedId)!
  const editing = new DiaryEditing(id, draft)
  takeUp(editing, answer)
  editing.change((joined) => addCrew(joined, draft.diary))
  if (await wanted(editing.keep())) void SiteDiaryProgressStore.remove(own.savedId)
  return editing
}

/** What others have changed in the open diary, when its user comes back to it. */
export const refreshOpenDiary = (): Promise<unknown> =>
  whileSessionLasts(async (here) => {
    const editing = openEditing()
    if (!editing || SiteDiaryEditState.isSubmittingSiteDiary) return
    const { id, diary, sent } = editing
    const isStill = () => openEditing() === editing && !SiteDiaryEditState.isSubmittingSiteDiary
    if (isServerId(id)) {
      const newest = await here(tryReading(readSiteDiaryAnew(Number(id))))
      if (newest.success && newest.data && isStill()) takeUp(editing, newest.data)
    } else if (sent.length === 0) {
      const newest = await here(tryReading(getOrderAllocationsAnew(diary.order.id, diary.date)))
      if (newest.success && isStill()) editing.takeUpWorkers(newest.data)
    }
  })
