import { runInAction } from 'mobx'
import { getAllowanceList } from '#/data/queryapi/reads'
import { AppStore } from '#/state/stores/AppStore'
import { OrderTaskWarningsStore } from '../models/OrderTaskWarningsStore'
import { checkOrderTasksExistingOverlaps } from '../models/overlapChecks'
import { SiteDiaryEditState } from '../models/SiteDiaryEditState'
import { SiteDiaryStore } from '../models/SiteDiaryStore'
import type { DiaryEditing } from './DiaryEditing'
import { saveSiteDiaryDraft } from './drafts'
import { shortly } from './shortly'

/** Another diary was opened meanwhile, or the session is over. */
class Unwanted extends Error {}

/** Waits for a step, and ends the work when nobody wants its diary any more. */
export type Wanted = <Result>(step: Promise<Result>) => Promise<Result>

/** Opens one diary in the place of the last. Nothing of it shows any more once its user has gone on to another. */
export function openDiary(id: string, find: (wanted: Wanted) => Promise<DiaryEditing>): Promise<void> {
  // A page may take the place of another diary's without a way back from it.
  void saveSiteDiaryDraft()
  const isWanted = () => SiteDiaryEditState.opening === opening
  const wanted: Wanted = async (step) => {
    const result = await step
    if (!isWanted()) throw new Unwanted()
    return result
  }
  const open = async () => {
    try {
      const editing = await wanted(Promise.resolve().then(() => find(wanted)))
      runInAction(() => {
        SiteDiaryEditState.setIsEditingSiteDiary(!!editing.signedId)
        SiteDiaryStore.show(editing)
      })
      const { orderTasks } = SiteDiaryStore.selectedOrderStore!
      await wanted(shortly(() => checkOrderTasksExistingOverlaps(orderTasks)))
    } catch (error) {
      if (!(error instanceof Unwanted)) throw error
    } finally {
      if (isWanted()) SiteDiaryEditState.setOpening(null)
    }
  }
  SiteDiaryStore.clearNonEssentialProperties()
  OrderTaskWarningsStore.clearAllOrderTaskWarnings()
  void AppStore.getLocationService().refreshGeolocation()
  void getAllowanceList({ orderBySortOrder: true })
  const opening = { id, isDone: open() }
  SiteDiaryEditState.setOpening(opening)
  return opening.isDone
}
