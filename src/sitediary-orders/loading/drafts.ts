import { DateTime } from 'luxon'
import { reaction, runInAction } from 'mobx'
import { getOrderAllocations } from '#/data/queryapi/reads'
import type { SupervisorAllocation } from '#/data/queryapi/records'
import { findTry, forgetTry } from '#/data/queryapi/writes/siteDiaries'
import { getAdditionalQuestions, type AdditionalQuestions } from '#/forms/additional/questionsSetting'
import { plainCopy } from '#/offline/plainCopy'
import { SiteDiaryProgressStore } from '#/offline/progressStores'
import type { SavedItem } from '#/offline/SavedItemsStore'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { beforeSessionEnd } from '#/util/sessionEnd'
import { buildSiteDiaryUpdate } from '../signing/diaryInput'
import { usualWork } from '../models/activityEntries'
import type { DiaryOrder } from '../models/diaryRecords'
import { OrderStore } from '../models/OrderStore'
import { OrderTaskStore } from '../models/OrderTaskStore'
import { checkInternalOverlaps, checkOrderTasksExistingOverlaps } from '../models/overlapChecks'
import { SiteDiaryEditState } from '../models/SiteDiaryEditState'
import { SiteDiaryStore, type SiteDiarySummary } from '../models/SiteDiaryStore'
import type { DiaryActivity, TimeBlock } from '../models/TimeBlock'
import type { Wanted } from './buildDiary'
import { shortly } from './shortly'
import { ownTimes, timesheetOf } from './timeBlocks'

type IsSame<One, Other> =
  (<Any>() => Any extends One ? 1 : 2) extends <Any>() => Any extends Other ? 1 : 2 ? true : false
/** What a supervisor writes into a store: neither computed nor an action. A new section belongs into the draft as well. */
type Written<Store> = {
  [
    Name in keyof Store as Store[Name] extends (...given: never) => unknown
      ? never
      : IsSame<Pick<Store, Name>, Readonly<Pick<Store, Name>>> extends true
        ? never
        : Name
  ]: Store[Name]
}
/** The weather is looked for anew. */
type Sections = Omit<Written<OrderStore>, 'order' | 'orderTasks' | 'weather'>

interface DraftOrderTask extends Written<OrderTaskStore> {
  selectedDate: string
  timeBlocks: TimeBlock[]
  scheduledWorkers: TimeBlock[]
  furtherBlocks?: TimeBlock[]
}

/** The open diary as it was left. */
interface DraftContent extends Sections {
  totalTime: string | null
  totalWorkers: number
  /** "YYYY-MM-DD" */
  date: string
  summary: Omit<SiteDiarySummary, 'date'>
  siteDiaryDBId: number | null
  breakActivity: DiaryActivity | null
  defaultActivity: DiaryActivity | null
  order: DiaryOrder
  orderTasks: DraftOrderTask[]
  earliestShift: number
  latestShift: number
  additionalQuestions: AdditionalQuestions | null
  /** Only of a diary that was handed in: what the server had when its user began to change it. */
  before?: string | null
  takenOut?: readonly TimeBlock[]
}

export type SiteDiaryDraft = SavedItem<DraftContent>

function snapshot(): DraftContent {
  const { siteDiarySummary, selectedOrderStore, dateText, totalTime, siteDiaryDBId } = SiteDiaryStore
  const { date: _date, ...summary } = siteDiarySummary
  const { order, orderTasks, materialTransactions, notes, additionalAnswers } = selectedOrderStore!
  return plainCopy({
    totalTime,
    totalWorkers: orderTasks.reduce((total, { timeBlocks }) => total + timeBlocks.length, 0),
    date: dateText,
    summary,
    siteDiaryDBId,
    breakActivity: SiteDiaryStore.breakActivity,
    defaultActivity: SiteDiaryStore.defaultActivity,
    order,
    orderTasks: orderTasks.map((one) => ({
      orderTask: one.orderTask,
      selectedDate: one.selectedDate,
      timeBlocks: one.timeBlocks,
      scheduledWorkers: one.scheduledWorkers,
      isAllocated: one.isAllocated,
      isNotWorked: one.isNotWorked,
      furtherBlocks: one.furtherBlocks,
    })),
    materialTransactions,
    notes,
    earliestShift: selectedOrderStore!.earliestShift,
    latestShift: selectedOrderStore!.latestShift,
    additionalQuestions: SiteDiaryStore.additionalQuestions,
    additionalAnswers,
    before: SiteDiaryEditState.loadedContent,
    takenOut: SiteDiaryEditState.takenOut,
  })
}

/** What its user can change of the open diary. */
const contentNow = () =>
  JSON.stringify(SiteDiaryEditState.isEditingSiteDiary ? buildSiteDiaryUpdate(0) : snapshot())

/** Of a diary that was handed in, as it has just come from the server. */
export function beginEdit(): void {
  const content = contentNow()
  SiteDiaryEditState.loadedContent = content
  SiteDiaryEditState.keptContent = content
}
/** Whether its user has changed a diary that was handed in. */
export const hasEdit = (): boolean => SiteDiaryEditState.loadedContent !== contentNow()

/** Keeps the open diary on the device. */
export async function saveSiteDiaryDraft(id: string): Promise<void> {
  const { project } = SiteDiaryStore.siteDiarySummary
  const item: object = { ...snapshot(), id }
  SiteDiaryEditState.keptContent = contentNow()
  await SiteDiaryProgressStore.update(id, { id: project?.id ?? 0, title: project?.name ?? '', item })
}

/** Once it is whole in the stores. */
const openId = () =>
  SiteDiaryStore.selectedOrderStore && !SiteDiaryEditState.isSiteDiaryInitialising
    ? SiteDiaryStore.siteDiarySummary.id
    : null
const hasChanged = () => SiteDiaryEditState.keptContent !== contentNow()

/**
 * On every way out of a diary. In memory it is kept at once, so nobody has to wait for the device. Tells whether the device
 * has it: not when it is full, or when the draft is gone, as after it was signed in another tab.
 */
export async function keepDraft(): Promise<boolean> {
  const id = openId()
  const { isEditingSiteDiary } = SiteDiaryEditState
  if (!id || !(isEditingSiteDiary || SiteDiaryProgressStore.get(id))) return false
  try {
    if (hasChanged()) await saveSiteDiaryDraft(id)
    // Nothing in it is its user's own any more, or ever was: the server's is what they want to see the next time.
    const isUnchanged = () => isEditingSiteDiary && openId() === id && !hasEdit()
    if (isUnchanged() && SiteDiaryProgressStore.get(id) && !(await findTry(id)) && isUnchanged())
      await SiteDiaryProgressStore.remove(id)
    return true
  } catch (error) {
    console.error('[gt]: The site diary was not kept:', error)
    return false
  }
}
beforeSessionEnd(() => void keepDraft())

/** Whoever closes the app, or whose phone does, finds what they have changed up to the last moment. */
export const keepChanges = (): (() => void) =>
  reaction(
    () => openId() && contentNow(),
    () => void keepDraft(),
    { delay: 500 },
  )

/** Signed, or given up: from here on nobody keeps it. */
export function dropDraft(id: string): void {
  SiteDiaryStore.setSummary({ id: null })
  void forgetTry(id)
  if (!SiteDiaryProgressStore.get(id)) return
  SiteDiaryProgressStore.remove(id).catch((error: unknown) =>
    console.error('[gt]: The draft of a site diary is still on the device:', error),
  )
}

/** Shows what was written in another tab, as long as nothing was changed in this one. Gives the function that ends it. */
export const followDraft = (): (() => void) =>
  reaction(
    () => SiteDiaryProgressStore.savedItems,
    (drafts) => {
      const draft = drafts.get(openId() ?? '') as SiteDiaryDraft | undefined
      if (draft && !hasChanged()) layDraft(draft)
    },
  )

/** Of new diaries. The one that was changed last comes first. */
export const listSiteDiaryDrafts = (): SiteDiaryDraft[] =>
  (SiteDiaryProgressStore.findAll() as SiteDiaryDraft[]).filter(({ item }) => !item.before)

/**
 * A worker may have handed in a timesheet since, or changed it: the tenant says whether it counts more than the draft. What
 * the supervisor has corrected in one that the draft knows stays.
 */
function renew(block: TimeBlock, allocations: readonly SupervisorAllocation[], date: string): TimeBlock {
  const { timesheet } =
    allocations.find(({ id, user }) => user.id === block.worker.id && id === block.allocation?.id) ?? {}
  const known = block.timesheet
  const own = timesheet && timesheetOf(timesheet)
  const isKnown = own?.id === known?.id && own?.said === (known?.said ?? own?.said)
  if (!own || isKnown || !FeatureFlags.siteDiaryAllowWorkerTimesheets.isEnabled())
    return { ...block, activities: block.activities ?? usualWork(block.time) }
  return {
    ...block,
    ...ownTimes(timesheet, date),
    ...(!FeatureFlags.site_diary_activities.isEnabled() && { activities: usualWork(block.time) }),
  }
}

/** The time of workers who have written other hours since the open diary took them over, as they have it now. */
export const changedByWorkers = (allocations: readonly SupervisorAllocation[]): TimeBlock[] =>
  SiteDiaryStore.selectedOrderStore!.activeOrderTasks.flatMap(({ timeBlocks, selectedDate }) =>
    timeBlocks.flatMap((block) => {
      const renewed = renew(block, allocations, selectedDate)
      return renewed.timesheet === block.timesheet ? [] : [renewed]
    }),
  )

/** What is known stays when it can't be asked for, as without a connection. */
async function renewActivities({ breakActivity }: DraftContent): Promise<void> {
  const missing = [
    SiteDiaryStore.setDefaultActivity(),
    ...(breakActivity ? [] : [SiteDiaryStore.setBreakActivity()]),
  ]
  for (const { status, reason } of (await Promise.allSettled(missing)) as PromiseRejectedResult[])
    if (status === 'rejected') console.warn('[gt]: An activity of the site diary is not known:', reason)
}

/** Lays a draft into the stores, with what its workers have written since. */
function layDraft({ savedId, item }: SiteDiaryDraft, allocations: readonly SupervisorAllocation[] = []) {
  const orderStore = new OrderStore(item.order)
  runInAction(() => {
    SiteDiaryStore.setSummary({ ...item.summary, id: savedId, date: DateTime.fromISO(item.date) })
    SiteDiaryStore.updateSiteDiaryDBId(item.siteDiaryDBId)
    if (item.additionalQuestions) SiteDiaryStore.setAdditionalQuestions(item.additionalQuestions)
    for (const saved of item.orderTasks) {
      const orderTask = new OrderTaskStore(saved.selectedDate, saved.orderTask)
      const blocks = saved.timeBlocks.map((block) => renew(block, allocations, item.date))
      orderTask.timeBlockStore.setTimeBlocks(blocks)
      // Hours that the supervisor has not seen are to be gone through.
      const isSeen = blocks.every(({ timesheet }, at) => timesheet === saved.timeBlocks[at]!.timesheet)
      orderTask.setIsAllocated(saved.isAllocated && isSeen)
      orderTask.setIsNotWorked(saved.isNotWorked)
      saved.scheduledWorkers.forEach(orderTask.addScheduledWorker)
      orderTask.furtherBlocks.push(...(saved.furtherBlocks ?? []))
      orderStore.addOrderTask(orderTask)
    }
    const { materialTransactions, notes, additionalAnswers } = item
    Object.assign(orderStore, { materialTransactions, notes, additionalAnswers } satisfies Sections)
    SiteDiaryStore.setOrders([orderStore])
    SiteDiaryEditState.setIsEditingSiteDiary(!!item.before)
    SiteDiaryEditState.loadedContent = item.before ?? null
    SiteDiaryEditState.takenOut = item.takenOut ?? []
    SiteDiaryEditState.keptContent = contentNow()
  })
  return orderStore
}

/** Opens a draft; it lies on the device, and waits for no server. */
export async function restoreSiteDiaryDraft(savedId: string, wanted: Wanted): Promise<void> {
  const { item } = SiteDiaryProgressStore.get(savedId) as SiteDiaryDraft
  const { breakActivity, defaultActivity } = item
  SiteDiaryStore.takeActivities({ breakActivity, defaultActivity })
  const [allocations, questions] = await wanted(
    Promise.all([
      // What workers have changed in a diary that was handed in comes together with the edit when that is signed.
      item.before
        ? undefined
        : shortly(() => getOrderAllocations({ orderId: item.summary.order!.id, date: item.date })),
      item.additionalQuestions ?? shortly(() => getAdditionalQuestions('siteDiary')),
      shortly(() => renewActivities(item)),
    ]),
  )
  if (questions) SiteDiaryStore.setAdditionalQuestions(questions)
  const { orderTasks } = layDraft(SiteDiaryProgressStore.get(savedId) as SiteDiaryDraft, allocations ?? [])
  await wanted(shortly(() => checkOrderTasksExistingOverlaps(orderTasks)))
  checkInternalOverlaps()
}
