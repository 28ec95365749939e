import { AppStore } from '#/state/stores/AppStore'
import { attachmentFolder, deleteResultAttachments } from '#/offline/attachmentFolders'
import type { HandedOverDraft } from '#/offline/migrations/drafts'
import { storageService } from '#/offline/storageService'
import { postFormResult } from './queryapi/writes/formResults'
import type { FormResultPayload } from './queryapi/writes/payloads'
import { hasUnsentAttachments, uploadResultDataAttachments } from './resultAttachments'

const isMine = ({ owner }: HandedOverDraft) =>
  !owner ||
  (String(AppStore.user?.tenant_id) === owner.tenantId && Number(AppStore.user?.user_id) === owner.userId)

/** Sends the form drafts that an update has handed over; what the server does not take waits for the next session. */
export async function sendFormDrafts(): Promise<void> {
  const drafts = await storageService.getItem('offline.formDraftsToSend', [])
  // One after the other: each takes itself off the stored list.
  for (const draft of drafts.filter(isMine)) {
    if (!(await send(draft))) continue
    const waiting = await storageService.getItem('offline.formDraftsToSend', [])
    await storageService.setItem(
      'offline.formDraftsToSend',
      waiting.filter((one) => one.id !== draft.id),
    )
  }
}

async function send(draft: HandedOverDraft): Promise<boolean> {
  const { id: _id, ...result } = (draft.item ?? {}) as FormResultPayload
  const answers = result.result_data ?? []
  const uploaded = await uploadResultDataAttachments(answers, result.form?.id ?? draft.parentId ?? undefined)
  if (hasUnsentAttachments(uploaded)) return false
  const body = { ...result, result_data: uploaded, in_progress: true }
  const { success } = await postFormResult(body, {
    // An answer that got lost must not leave two results on the server.
    idempotencyKey: `form-draft-${draft.id}`,
  })
  if (success) await deleteResultAttachments(attachmentFolder('Forms', draft.id), answers)
  return success
}
