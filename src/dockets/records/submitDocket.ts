import { saveDigitalDocket } from '#/data/queryapi/writes/digitalDockets'
import type { StoredPaths } from '#/data/resultAttachments'
import { DocketProgressStore } from '#/offline/progressStores'
import type { QueuedOperation } from '#/offline/queue/queuedChange'
import { inThisSession } from '#/state/session'
import { AppStore } from '#/state/stores/AppStore'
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
  const position = await here(AppStore.getLocationService().getGeolocation())
  const submit_location = {
    latitude: position?.latitude ?? null,
    longitude: position?.longitude ?? null,
  }
  const forgetDraft = () => DocketProgressStore.remove(savedId)
  const saving = saveDigitalDocket({ ...submission, submit_location }, { savedId, failed, forgetDraft })
  return (await here(saving)).success
}
