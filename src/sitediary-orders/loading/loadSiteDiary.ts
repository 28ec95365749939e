import { when } from 'mobx'
import { getOrderAllocations, getSiteDiaryData } from '#/data/queryapi/reads'
import { getAdditionalQuestions } from '#/forms/additional/questionsSetting'
import { isServerId } from '#/offline/isServerId'
import { SiteDiaryProgressStore } from '#/offline/progressStores'
import { inThisSession } from '#/state/session'
import type { Diary } from '../models/Diary'
import { SiteDiaryEditState } from '../models/SiteDiaryEditState'
import { SiteDiaryStore } from '../models/SiteDiaryStore'
import type { DiaryActivity } from '../models/TimeBlock'
import { DiaryEditing } from '../editing/DiaryEditing'
import { listSiteDiaryDrafts, readDraft } from './drafts'
import { readNewest, type NewestDiary } from './newest'
import { openDiary, type FoundDiary } from './openDiary'
import { shortly } from './shortly'
import { toDiary } from './toDiary'

/** Has the stores hold the diary of a route: a draft of the device, or one of the server. Fails when there is neither. */
export async function loadSiteDiary(id: string): Promise<void> {
  const { opening } = SiteDiaryEditState
  const isOpen = !opening && SiteDiaryStore.siteDiarySummary.id === id
  if (!isOpen) await (opening?.id === id ? opening.isDone : openDiary(id, () => findDiary(id)))
}

async function findDiary(id: string): Promise<FoundDiary> {
  await inThisSession()(when(() => SiteDiaryProgressStore.isReady))
  const isDraft = !isServerId(id) || !!SiteDiaryProgressStore.get(id)
  return isDraft ? restoreSiteDiaryDraft(id) : loadSubmittedSiteDiary(id)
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

/** A draft, with what others have made of the day since: it lies on the device, and waits for no server. */
export async function restoreSiteDiaryDraft(
  draft: string,
  { id = draft, newest }: { id?: string; newest?: NewestDiary } = {},
): Promise<FoundDiary> {
  const here = inThisSession()
  const edited = readDraft(draft)
  if (!edited) throw new Error(`The draft ${draft} of a site diary is gone`)
  const { own } = edited
  const [found, additionalQuestions = null, activities] = await here(
    Promise.all([
      newest ?? shortly(() => readNewest({ draft, own }).catch(() => undefined)),
      own.additionalQuestions ?? shortly(() => getAdditionalQuestions('siteDiary')),
      shortly(() => findActivities(own)),
    ]),
  )
  const opened = { ...edited, own: { ...own, additionalQuestions, ...activities } }
  return {
    editing: new DiaryEditing(id, opened, draft),
    newest: found ?? { allocations: [] },
    isBehind: !found,
  }
}

async function loadSubmittedSiteDiary(id: string): Promise<FoundDiary> {
  const here = inThisSession()
  const signed = await here(getSiteDiaryData(Number(id)))
  if (!signed) throw new Error(`Site diary ${id} could not be read`)
  const date = signed.site_diary_date.slice(0, 10)
  const orderId = signed.order.id
  // What its user had written of the same day before somebody else was quicker.
  const own = listSiteDiaryDrafts().find(({ item }) => item.date === date && item.order.id === orderId)
  if (own) return here(restoreSiteDiaryDraft(own.savedId, { id, newest: { signed } }))
  const allocations = (await here(getOrderAllocations({ orderId, date }))) ?? []
  const found = toDiary(
    signed,
    allocations.map(({ order_task }) => order_task),
  )
  const [additionalQuestions, activities] = await here(
    Promise.all([found.additionalQuestions ?? getAdditionalQuestions('siteDiary'), findActivities(found)]),
  )
  const diary = { ...found, additionalQuestions, ...activities }
  return { editing: new DiaryEditing(id, { own: diary, before: diary, sent: [] }) }
}
