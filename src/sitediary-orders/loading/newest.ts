import { reaction } from 'mobx'
import type { PlannedTask, SubmittedSiteDiary, SupervisorAllocation } from '#/data/queryapi/records'
import { findSiteDiary, getOrderAllocationsAnew, readSiteDiaryAnew } from '#/data/queryapi/reads'
import { tryReading } from '#/data/reading/reading'
import { t } from '#/foundation/texts/translator'
import { isServerId } from '#/offline/isServerId'
import { untilAnswered } from '#/offline/nextChance'
import { OfflineStore } from '#/offline/OfflineStore'
import { SiteDiaryProgressStore } from '#/offline/progressStores'
import { NoAnswer } from '#/offline/queue/outcome'
import { inThisSession, whileSessionLasts } from '#/state/session'
import { DialogStore } from '#/state/stores/DialogStore'
import { OrderTaskWarningsStore } from '../overlaps/OrderTaskWarningsStore'
import { checkOrderTasksExistingOverlaps } from '../overlaps/overlapChecks'
import { SiteDiaryEditState } from '../models/SiteDiaryEditState'
import { SiteDiaryStore } from '../models/SiteDiaryStore'
import type { DiaryEditing } from '../editing/DiaryEditing'
import { openEditing, readDraft } from './drafts'
import { toDiary } from './toDiary'

/** What the server has of a diary's day by now. */
export interface NewestDiary {
  /** Absent while nobody has signed it, or when it was deleted. */
  signed?: SubmittedSiteDiary
  /** What its workers have written for themselves, until somebody has signed it. */
  allocations?: readonly SupervisorAllocation[]
  /** What a colleague has written into it by the newer design, and nobody has signed. */
  begun?: SubmittedSiteDiary
}

/** Fails when it can't be told. */
export async function readNewest({ draft, own }: Pick<DiaryEditing, 'draft' | 'own'>): Promise<NewestDiary> {
  if (!OfflineStore.isConnectedToInternet) throw new NoAnswer(t('error.noInternet'))
  const here = inThisSession()
  if (isServerId(draft)) return { signed: await here(readSiteDiaryAnew(Number(draft))) }
  // What a colleague has signed may be gone again.
  const day = [own.order.id, own.date] as const
  const [there, allocations] = await here(
    Promise.all([findSiteDiary(...day), getOrderAllocationsAnew(...day)]),
  )
  const diary = there && (await here(readSiteDiaryAnew(there.id)))
  return there?.submitted_at ? { signed: diary } : { allocations, begun: diary }
}

/** Nobody has signed it: where it tells no hours, those that were planned still hold. */
function toBegunDiary(begun: SubmittedSiteDiary, planned: readonly PlannedTask[], { before }: DiaryEditing) {
  const { isPlan, orderTasks } = before
  const hours = begun.timesheets.length === 0 && { isPlan, orderTasks }
  return { ...toDiary(begun, planned), ...hours, siteDiaryDBId: null }
}

const isWritten = ({ notes, materialTransactions, timesheets, additionalAnswers }: SubmittedSiteDiary) =>
  [notes, materialTransactions, timesheets, additionalAnswers ?? []].some(({ length }) => length > 0)

/**
 * Gives, in words, what others have made of the things that were changed here as well. `isSigning`: what was only begun counts
 * as well, or it would go with the signature; until then it says nothing of the plan.
 */
export function joinNewest(
  editing: DiaryEditing,
  { signed, allocations, begun }: NewestDiary,
  isSigning = false,
): string {
  const planned = editing.own.orderTasks.map(({ orderTask }) => orderTask)
  const newest = signed
    ? toDiary(signed, planned)
    : isSigning && begun && isWritten(begun) && toBegunDiary(begun, planned, editing)
  const contested = newest ? editing.takeUp(newest) : []
  if (allocations) editing.takeUpWorkers(allocations)
  if (openEditing() === editing)
    void checkOrderTasksExistingOverlaps(SiteDiaryStore.selectedOrderStore!.orderTasks)
  return contested.length > 0 ? t('siteDiary.changedByOther.message', contested.join(', ')) : ''
}

/** Its user is told at once where others have changed the same: from here on it is theirs to see. */
export function takeUpNewest(editing: DiaryEditing, newest: NewestDiary): void {
  const rawBody = joinNewest(editing, newest)
  if (rawBody) void DialogStore.open({ title: 'siteDiary.changedByOther.title', rawBody })
}

/** What others have changed in the open diary. Without an answer it is asked for again at each chance. */
export const refreshOpenDiary = untilAnswered(() =>
  whileSessionLasts(async (here) => {
    const editing = openEditing()
    if (!editing || SiteDiaryEditState.isSubmittingSiteDiary) return
    const newest = await here(tryReading(readNewest(editing)))
    if (!newest.success) throw new NoAnswer(newest.error)
    if (openEditing() === editing && !SiteDiaryEditState.isSubmittingSiteDiary)
      takeUpNewest(editing, newest.data)
  }),
)

/** Hours may clash with the same ones, which a colleague has signed meanwhile. Gives the function that ends it. */
export const followClashes = (): (() => void) =>
  reaction(
    () => OrderTaskWarningsStore.orderOverlappingWarningForExistingTimesheets,
    (clash) => clash && void refreshOpenDiary(),
  )

/** Shows what was written in another tab, or signed there. Gives the function that ends it. */
export const followDraft = (): (() => void) =>
  reaction(
    () => SiteDiaryProgressStore.savedItems,
    () => {
      const editing = openEditing()
      const draft = editing && readDraft(editing.draft)
      if (draft) return editing.follow(draft)
      editing?.settle()
      void refreshOpenDiary()
    },
  )
