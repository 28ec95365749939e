import { when } from 'mobx'
import { getOrderAllocations, getSiteDiaryData } from '#/data/queryapi/reads'
import { getAdditionalQuestions } from '#/forms/additional/questionsSetting'
import { isServerId } from '#/offline/isServerId'
import { SiteDiaryProgressStore } from '#/offline/progressStores'
import type { Diary } from '../models/Diary'
import { SiteDiaryEditState } from '../models/SiteDiaryEditState'
import { SiteDiaryStore } from '../models/SiteDiaryStore'
import type { DiaryActivity } from '../models/TimeBlock'
import { DiaryEditing } from './DiaryEditing'
import { listSiteDiaryDrafts, readDraft } from './drafts'
import { readNewest, takeUpNewest, type NewestDiary } from './newest'
import { openDiary, type Wanted } from './openDiary'
import { shortly } from './shortly'
import { toDiary } from './toDiary'

/** Has the stores hold the diary of a route: a draft of the device, or one of the server. Fails when there is neither. */
export async function loadSiteDiary(id: string): Promise<void> {
  const { opening } = SiteDiaryEditState
  if (opening?.id === id) return opening.isDone
  if (!opening && SiteDiaryStore.siteDiarySummary.id === id) return
  await openDiary(id, async (wanted) => {
    await wanted(when(() => SiteDiaryProgressStore.isReady))
    const isDraft = !isServerId(id) || !!SiteDiaryProgressStore.get(id)
    return isDraft ? restoreSiteDiaryDraft(id, wanted) : loadSubmittedSiteDiary(id, wanted)
  })
}

const tryFinding = (find: () => Promise<DiaryActivity>) =>
  find().catch((error: unknown) => {
    console.warn('[gt]: An activity of the site diary is not known:', error)
    return null
  })

/** What is known stays when it can't be asked for, as without a connection. */
async function findActivities(known: Diary): Promise<Pick<Diary, 'defaultActivity' | 'breakActivity'>> {
  const [defaultActivity, breakActivity] = await Promise.all([
    tryFinding(SiteDiaryStore.setDefaultActivity),
    known.breakActivity ?? tryFinding(SiteDiaryStore.setBreakActivity),
  ])
  return { defaultActivity: defaultActivity ?? known.defaultActivity, breakActivity }
}

/**
 * Opens a draft, with what others have made of the day since. It lies on the device, and waits for no server. `newest`: when
 * that is known already.
 */
export async function restoreSiteDiaryDraft(
  draft: string,
  wanted: Wanted,
  { id = draft, newest }: { id?: string; newest?: NewestDiary } = {},
): Promise<DiaryEditing> {
  const edited = readDraft(draft)
  if (!edited) throw new Error(`The draft ${draft} of a site diary is gone`)
  const editing = new DiaryEditing(id, edited, { draft, isKept: true })
  const [found, questions, activities] = await wanted(
    Promise.all([
      newest ?? shortly(() => readNewest(editing).catch(() => undefined)),
      edited.diary.additionalQuestions ?? shortly(() => getAdditionalQuestions('siteDiary')),
      shortly(() => findActivities(edited.diary)),
    ]),
  )
  editing.takeUpOthers(() =>
    editing.change(() => ({ additionalQuestions: questions ?? null, ...activities })),
  )
  takeUpNewest(editing, found ?? { allocations: [] })
  return editing
}

async function loadSubmittedSiteDiary(id: string, wanted: Wanted): Promise<DiaryEditing> {
  const signed = await wanted(getSiteDiaryData(Number(id)))
  if (!signed) throw new Error(`Site diary ${id} could not be read`)
  const date = signed.site_diary_date.slice(0, 10)
  // What its user had written of the same day before somebody else was quicker.
  const own = listSiteDiaryDrafts().find(
    ({ item }) => item.date === date && item.order.id === signed.order.id,
  )
  if (own) return restoreSiteDiaryDraft(own.savedId, wanted, { id, newest: { signed } })
  const allocations = await wanted(getOrderAllocations({ orderId: signed.order.id, date }))
  const found = toDiary(
    signed,
    (allocations ?? []).map(({ order_task }) => order_task),
  )
  const [additionalQuestions, activities] = await wanted(
    Promise.all([found.additionalQuestions ?? getAdditionalQuestions('siteDiary'), findActivities(found)]),
  )
  const diary = { ...found, additionalQuestions, ...activities }
  return new DiaryEditing(id, { diary, before: diary, sent: [] }, { isKept: true })
}
