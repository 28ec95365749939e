import { onSessionEnd } from '#/util/sessionEnd'
import { SavedItemsStore } from './SavedItemsStore'

/** Unfinished form results, digital dockets and order-based site diaries that the user keeps on the device. */
export const FormProgressStore = new SavedItemsStore('forms')
export const DocketProgressStore = new SavedItemsStore('dockets')
export const SiteDiaryProgressStore = new SavedItemsStore('crew_timesheets')

export const progressStores = [FormProgressStore, DocketProgressStore, SiteDiaryProgressStore]

for (const store of progressStores) onSessionEnd(store.forget)
