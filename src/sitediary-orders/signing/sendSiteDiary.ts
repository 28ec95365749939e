import { initialiseSiteDiaryEntry } from '#/data/dashboard/documents'
import { runMutation } from '#/data/dashboard/runMutation'
import {
  addSiteDiary,
  submitSiteDiary,
  updateSiteDiary,
  type SentDiary,
} from '#/data/queryapi/writes/siteDiaries'
import { SiteDiaryProgressStore } from '#/offline/progressStores'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { inThisSession } from '#/state/session'
import { SiteDiaryEditState } from '../models/SiteDiaryEditState'
import { SiteDiaryStore } from '../models/SiteDiaryStore'
import { buildSiteDiaryCreate, buildSiteDiarySubmit, buildSiteDiaryUpdate } from './diaryInput'

/** Quantities are written into the diary's record, which has to be there before it is handed in. */
async function submitWithRecord(draft: string, emails: readonly string[]): Promise<SentDiary> {
  const here = inThisSession()
  const variables = {
    date: SiteDiaryStore.dateText,
    orderDbId: SiteDiaryStore.siteDiarySummary.order!.id,
  }
  const { success, data, error } = await here(runMutation(initialiseSiteDiaryEntry, { variables }))
  const id = data?.initialiseSiteDiary?.siteDiary?.siteDiaryDbId
  if (!success || !id) return { success: false, error, overlaps: [] }
  return here(submitSiteDiary(buildSiteDiarySubmit(id, emails), SiteDiaryStore.utcOffset, draft))
}

/** Sends the open diary as a whole. A draft is gone as soon as the server has it. */
export async function sendSiteDiary(id: string, emails: readonly string[]): Promise<SentDiary> {
  const here = inThisSession()
  if (SiteDiaryEditState.isEditingSiteDiary)
    return here(updateSiteDiary(buildSiteDiaryUpdate(Number(id), emails), SiteDiaryStore.utcOffset))
  const sent = await here(
    FeatureFlags.appEnableQuantities.isEnabled()
      ? submitWithRecord(id, emails)
      : addSiteDiary(buildSiteDiaryCreate(emails), SiteDiaryStore.utcOffset, id),
  )
  if (!sent.success) return sent
  // From here on nobody keeps it as a draft.
  SiteDiaryStore.setSummary({ id: null })
  await here(SiteDiaryProgressStore.remove(id))
  return sent
}
