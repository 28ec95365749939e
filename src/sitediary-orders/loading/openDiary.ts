import { getAllowanceList } from '#/data/queryapi/reads'
import { whileSessionLasts } from '#/state/session'
import { AppStore } from '#/state/stores/AppStore'
import { OrderTaskWarningsStore } from '../overlaps/OrderTaskWarningsStore'
import { checkOrderTasksExistingOverlaps } from '../overlaps/overlapChecks'
import { SiteDiaryEditState } from '../models/SiteDiaryEditState'
import { SiteDiaryStore } from '../models/SiteDiaryStore'
import type { DiaryEditing } from '../editing/DiaryEditing'
import { saveSiteDiaryDraft } from './drafts'
import { refreshOpenDiary, takeUpNewest, type NewestDiary } from './newest'
import { shortly } from './shortly'

export interface FoundDiary {
  editing: DiaryEditing
  /** What is still to be taken up. */
  newest?: NewestDiary
  /** What others have made of the day could not be read in time. */
  isBehind?: boolean
}

/** Opens one diary in the place of the last. Nothing of it shows, or is kept, once its user has gone on to another. */
export function openDiary(id: string, find: () => Promise<FoundDiary>): Promise<void> {
  // A page may take the place of another diary's without a way back from it.
  void saveSiteDiaryDraft()
  const isWanted = () => SiteDiaryEditState.opening === opening
  const open = () =>
    whileSessionLasts(async (here) => {
      try {
        const { editing, newest, isBehind } = await here(Promise.resolve().then(find))
        if (!isWanted()) return
        if (newest) takeUpNewest(editing, newest)
        SiteDiaryStore.show(editing)
        void editing.keep()
        if (isBehind) void refreshOpenDiary()
        const { orderTasks } = SiteDiaryStore.selectedOrderStore!
        await here(shortly(() => checkOrderTasksExistingOverlaps(orderTasks)))
      } finally {
        if (isWanted()) SiteDiaryEditState.setOpening(null)
      }
    })
  SiteDiaryStore.clearNonEssentialProperties()
  OrderTaskWarningsStore.clearAllOrderTaskWarnings()
  void AppStore.getLocationService().refreshGeolocation()
  void getAllowanceList({ orderBySortOrder: true })
  const opening = { id, isDone: open() }
  SiteDiaryEditState.setOpening(opening)
  return opening.isDone
}
