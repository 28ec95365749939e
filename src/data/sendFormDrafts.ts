/*
 * Goes through the stored drafts one after another, skipping those of other users, and sends each
 * as a new form result marked as in progress. A draft leaves the stored list only after its send
 * has reported success, so one that fails is found again by a later call.
 */
import { inThisSession, whileSessionLasts } from '#/state/session'
import { AppStore } from '#/state/stores/AppStore'
import { attachmentFolder, deleteResultAttachments } from '#/offline/attachmentFolders'
import type { HandedOverDraft } from '#/offline/migrations/drafts'
import { storageService } from '#/offline/storageService'
import { sendNewFormResult } from './queryapi/writes/newFormResult'
import type { FormResultPayload } from './queryapi/writes/payloads'
import { hasUnsentAttachments, uploadResultDataAttachments } from './files/resultAttachments'

/**
 * A draft without an owner goes to whoever is signed in. Without a user, `Number(undefined)` is
 * NaN and equals no id, so owned drafts stay.
 */
const isMine = ({ owner }: HandedOverDraft) =>
  !owner ||
  (String(AppStore.user?.tenant_id) === owner.tenantId && Number(AppStore.user?.user_id) === owner.userId)

/** Sends the form drafts that an update has handed over; what the server does not take waits for the next session. */
export const sendFormDrafts = (): Promise<void> =>
  whileSessionLasts(async (here) => {
    const drafts = await here(storageService.getItem('offline.formDraftsToSend', []))
    for (const draft of drafts.filter(isMine)) {
      if (!(await here(send(draft)))) continue
      // Filters the list passed in, not `drafts.filter(isMine)`, so that the drafts of other users
      // stay stored.
      await here(
        storageService.changeItem('offline.formDraftsToSend', (waiting) =>
          (waiting as HandedOverDraft[]).filter((one) => one.id !== draft.id),
        ),
      )
    }
  })

async function send(draft: HandedOverDraft): Promise<boolean> {
  const here = inThisSession()
  const { id: _id, ...result } = (draft.item ?? {}) as FormResultPayload
  const answers = result.result_data ?? []
  const formId = result.form?.id ?? draft.parentId ?? undefined
  const uploaded = await here(uploadResultDataAttachments(answers, formId))
  // One unsent attachment holds back the whole draft: false keeps it listed.
  if (hasUnsentAttachments(uploaded)) return false
  const created_time = result.created_time ?? draft.createdTime
  const body = { ...result, created_time, result_data: uploaded, in_progress: true }
  // An answer that got lost must not leave two results on the server.
  const name = `form-draft-${draft.id}`
  const { success } = await here(sendNewFormResult(body, { draft: name, name, sentSince: 0 }))
  // The files stay until success, because until then the draft can be sent again.
  if (success) await here(deleteResultAttachments(attachmentFolder('Forms', draft.id), answers))
  return success
}
