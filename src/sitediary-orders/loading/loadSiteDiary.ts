import { when } from 'mobx'
import { isServerId } from '#/offline/isServerId'
import { SiteDiaryProgressStore } from '#/offline/progressStores'
import { SiteDiaryEditState } from '../models/SiteDiaryEditState'
import { SiteDiaryStore } from '../models/SiteDiaryStore'
import { buildDiary } from './buildDiary'
import { restoreSiteDiaryDraft } from './drafts'
import { loadSubmittedSiteDiary } from './submittedDiary'

const isOpen = (id: string) => SiteDiaryStore.siteDiarySummary.id === id

/** Has the stores hold the diary of a route: a draft of the device, or one of the server. Fails when there is neither. */
export async function loadSiteDiary(id: string): Promise<void> {
  const isBuilding = () => SiteDiaryEditState.building?.id === id
  if (isBuilding()) {
    await when(() => !SiteDiaryEditState.isSiteDiaryInitialising || !isBuilding())
    // The user has gone on to another diary, which must stay as it is.
    if (!isBuilding()) return
  }
  if (isOpen(id)) return
  await buildDiary(id, async (wanted) => {
    await wanted(when(() => SiteDiaryProgressStore.isReady))
    if (SiteDiaryProgressStore.get(id)) return restoreSiteDiaryDraft(id, wanted)
    SiteDiaryEditState.setIsEditingSiteDiary(true)
    if (!isServerId(id)) throw new Error(`The draft ${id} of a site diary is gone`)
    await loadSubmittedSiteDiary(Number(id), wanted)
  })
}
