import { saveDigitalDocket } from '#/data/queryapi/writes/digitalDockets'
import type { StoredPaths } from '#/data/resultAttachments'
import { DocketProgressStore } from '#/offline/progressStores'
import type { QueuedOperation } from '#/offline/queue/queuedChange'
import { inThisSession } from '#/state/session'
import type { DocketDraft } from './docketDrafts'
import type { DocketSignature } from './EditedDocket'
import { toSubmission } from './submission'

interface SubmissionOptions {
  /** The places of files that were uploaded before. */
  stored?: StoredPaths
  /** The change in the queue that this docket repairs. */
  failed?: QueuedOperation
}

/** Hands a signed docket in, or to the queue. Its draft goes only then; the worker has been told of a refusal. */
export async function submitDocket(
  savedId: string,
  docket: DocketDraft,
  signature: DocketSignature,
  { stored, failed }: SubmissionOptions = {},
): Promise<boolean> {
  const here = inThisSession()
  const submission = await here(toSubmission(docket, signature, stored))
  const { success } = await here(saveDigitalDocket(submission, savedId, failed))
  if (success) await here(DocketProgressStore.remove(savedId))
  return success
}
