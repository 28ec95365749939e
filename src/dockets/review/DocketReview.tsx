/*
 * Shows a draft for review and leads it through the client's approval to submission. Asking for
 * the signature puts the draft as it then is into state, and that copy also opens the sheet. On
 * approval the copy is compared with the stored draft, and only an unchanged one is sent. The
 * signature is remembered together with its docket, so a reopened sheet starts with it only if the
 * docket is still the same.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { ReviewPage } from '#/forms/review/ReviewPage'
import { t } from '#/foundation/texts/translator'
import { DocketProgressStore } from '#/offline/progressStores'
import { isSame } from '#/state/edits'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { whileSessionLasts } from '#/state/session'
import { MessageService } from '#/util/MessageService'
import { confirmSubmission } from '../confirmSubmission'
import { docketDraftOf, type DocketDraft } from '../records/docketDrafts'
import type { DocketSignature } from '../records/EditedDocket'
import { submissionOf, submitDocket } from '../records/submitDocket'
import { telling } from '../telling'
import { ClientApprovalSheet } from './ClientApprovalSheet'
import { buildDocketReviewDetails } from './buildDocketReviewDetails'

const track = (label: string) => LegacyAnalytics.track('Dockets', 'Review', label)

/** Where the worker has come from to fill it in. */
const origins = ['/allocation/:id', '/allocations-two/:id', '/dockets/:tab/:search?'] as const

async function submitSavedDocket(savedId: string, signature: DocketSignature): Promise<void> {
  // Read from the store again, but nothing is awaited since approve compared it, so this is still
  // what the client has read.
  const docket = docketDraftOf(savedId)
  if (!docket) return
  // Must be taken before the wait. If it differs afterwards, the worker has navigated, and going
  // back in the history would take them away from where they are now.
  const { actionId } = RouteStore
  // Without success the page stays as it is, ready for another try.
  if (!(await submitDocket(savedId, docket, signature))) return
  track('Submitted')
  // The worker may have gone meanwhile.
  if (RouteStore.actionId === actionId) RouteStore.popToLast(origins)
}

/** A docket on the device, as it will read when it is submitted, and its client's approval. */
export const DocketReview = observer(function DocketReview({
  match,
}: RouteProps<'/docketTemplate/:id/saved/:savedId/review'>) {
  const { savedId } = match.params
  /** What the client reads while they sign. */
  const [read, setRead] = useState<DocketDraft>()
  /** For another try: the client may have left by then. */
  const [signed, setSigned] = useState<{ docket?: DocketDraft; signature: DocketSignature }>()
  // Undefined once the draft has been removed, which leaves the review empty and disables the
  // signing button.
  const draft = DocketProgressStore.get(savedId)

  const edit = () => {
    RouteStore.back()
    track('Edit docket clicked')
  }
  const approve = (signature: DocketSignature) =>
    whileSessionLasts(async (here) => {
      // Declining leaves the sheet open with the signature still in it.
      if (!(await here(confirmSubmission()))) return
      // Closes the sheet, yet read keeps its value within this call, so the comparison and
      // setSigned below still have what the client saw.
      setRead(undefined)
      // The worker may have gone on with it in another tab.
      if (!isSame(docketDraftOf(savedId), read))
        return void MessageService.addMessage({ variant: 'warning', text: t('decision.changed') })
      // Kept before sending, so that the signature is there for the next opening if the submission
      // fails.
      setSigned({ docket: read, signature })
      await here(submitSavedDocket(savedId, signature))
    })
  return (
    <>
      <ReviewPage
        location={match.url}
        review={(showMissing) => draft && buildDocketReviewDetails(draft, showMissing)}
        typeLabel="dockets.preview.docketId"
        answersTitle="docket.review.details"
        onToggleMissing={(isOn) => track(isOn ? 'Show all answers toggled' : 'Hide missing answers toggled')}
        buttons={[
          { buttonText: t('Cancel'), variant: 'ghost', color: 'secondary', onClick: edit },
          {
            buttonText: t('dockets.getItSigned.button'),
            isDisabled: !draft || !!submissionOf(savedId),
            onClick: () => {
              // Taken from the store at the click. Should the draft be gone by then, this sets
              // undefined and the sheet stays closed.
              setRead(docketDraftOf(savedId))
              track('Get it signed')
            },
          },
        ]}
      />
      <ClientApprovalSheet
        isOpen={!!read}
        signed={isSame(read, signed?.docket) ? signed?.signature : undefined}
        onClose={() => setRead(undefined)}
        onEdit={edit}
        onSubmit={(signature) => telling(() => approve(signature))}
      />
    </>
  )
})
