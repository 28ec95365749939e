import { RouteStore } from '#/state/navigation/RouteStore'
import { OrderTaskWarningsStore } from '../overlaps/OrderTaskWarningsStore'
import { SiteDiaryEditState } from '../models/SiteDiaryEditState'
import { SiteDiaryStore } from '../models/SiteDiaryStore'

/** From a diary, which is read anew the next time; a draft may also have been opened from My Day. */
export function backToList(): void {
  SiteDiaryEditState.setOpening(null)
  SiteDiaryStore.setSummary({ id: null })
  OrderTaskWarningsStore.clearAllOrderTaskWarnings()
  RouteStore.popToLast(['/siteDiary', '/shifts', '/'])
}
