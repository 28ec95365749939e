import { observable, runInAction } from 'mobx'
import { saveDigitalDocket } from '#/data/queryapi/writes/digitalDockets'
import type { StoredPaths } from '#/data/files/resultAttachments'
import { t } from '#/foundation/texts/translator'
import { DocketProgressStore } from '#/offline/progressStores'
import { inThisSession } from '#/state/session'
import { AppStore } from '#/state/stores/AppStore'
import { MessageService } from '#/util/MessageService'
import { sessionVar } from '#/util/sessionVar'
import type { DocketDraft } from './docketDrafts'
import type { DocketSignature } from './EditedDocket'
import { toSubmission } from './submission'

interface SubmissionOptions {
  /** The places of files that were uploaded before. */
  stored?: StoredPaths
  /** The page that tells of the success in its own words; a banner does so once the worker has left it. */
  isOnPage?: () => boolean
}

const underWay = sessionVar(() => observable.map<string, Promise<boolean>>({}, { deep: false }))

/** A draft's way to the server, whichever page has sent it there. */
export const submissionOf = (savedId: string): Promise<boolean> | undefined => underWay().get(savedId)

/**
 * Hands a signed docket in, or to the queue, and shows so wherever its worker goes meanwhile. Its draft goes only then; the
 * worker has been told of a refusal.
 */
export async function submitDocket(
  savedId: string,
  docket: DocketDraft,
  signature: DocketSignature,
  { isOnPage, stored }: SubmissionOptions = {},
): Promise<boolean> {
  const all = underWay()
  const submission = send(savedId, docket, signature, stored)
  runInAction(() => all.set(savedId, submission))
  const banner = MessageService.addMessage({ variant: 'action', text: t('dockets.submitting') })
  let isSubmitted = false
  try {
    isSubmitted = await submission
  } finally {
    runInAction(() => all.delete(savedId))
    if (isSubmitted && !isOnPage?.())
      banner?.replace({ variant: 'success', text: t('dockets.submit.success') })
    else banner?.dispose()
  }
  return isSubmitted
}

async function send(
  savedId: string,
  docket: DocketDraft,
  signature: DocketSignature,
  stored?: StoredPaths,
): Promise<boolean> {
  const here = inThisSession()
  const submission = await here(toSubmission(docket, signature, stored))
  const position = await here(AppStore.getLocationService().getGeolocation())
  const submit_location = {
    latitude: position?.latitude ?? null,
    longitude: position?.longitude ?? null,
  }
  const forgetDraft = () => DocketProgressStore.remove(savedId)
  const saving = saveDigitalDocket({ ...submission, submit_location }, { savedId, forgetDraft })
  return (await here(saving)).success
}
