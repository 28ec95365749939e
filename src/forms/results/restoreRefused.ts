import { restoreDraft, type EditedFormResult } from '#/data/queryapi/offline/formDrafts'
import { getFailedPayloadItem } from '#/offline/queue/lookups'
import { refusedChange } from './repairOf'

/** What was refused is gone on with as the draft that it was. */
export async function restoreRefused(savedId: string): Promise<void> {
  const { action, failedPayload } = refusedChange(savedId) ?? {}
  const result = action && (getFailedPayloadItem(action, failedPayload) as EditedFormResult | null)
  if (result?.form) await restoreDraft(result)
}
