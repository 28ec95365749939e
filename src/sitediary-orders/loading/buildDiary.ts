import { getAllowanceList } from '#/data/queryapi/reads'
import { AppStore } from '#/state/stores/AppStore'
import { OrderTaskWarningsStore } from '../models/OrderTaskWarningsStore'
import { SiteDiaryEditState } from '../models/SiteDiaryEditState'
import { SiteDiaryStore } from '../models/SiteDiaryStore'
import { keepDraft } from './drafts'

/** Another diary was opened meanwhile, or the session is over. */
class Unwanted extends Error {}

/** Waits for a step, and ends the work when nobody wants its diary any more. */
export type Wanted = <Result>(step: Promise<Result>) => Promise<Result>

/**
 * Lays one diary into the stores, which hold one at a time. Nothing of it is written there any more once the user has gone
 * on to another.
 */
export async function buildDiary(id: string, build: (wanted: Wanted) => Promise<void>): Promise<void> {
  // A page may take the place of another diary's without a way back from it.
  void keepDraft()
  const mark = SiteDiaryEditState.begin(id)
  const isWanted = () => SiteDiaryEditState.building === mark
  const wanted: Wanted = async (step) => {
    const result = await step
    if (!isWanted()) throw new Unwanted()
    return result
  }
  SiteDiaryStore.clearNonEssentialProperties()
  OrderTaskWarningsStore.clearAllOrderTaskWarnings()
  void AppStore.getLocationService().refreshGeolocation()
  void getAllowanceList({ orderBySortOrder: true })
  try {
    await build(wanted)
  } catch (error) {
    if (!(error instanceof Unwanted)) throw error
  } finally {
    if (isWanted()) SiteDiaryEditState.setIsSiteDiaryInitialising(false)
  }
}
