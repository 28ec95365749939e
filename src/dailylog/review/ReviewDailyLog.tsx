/*
 * Shows the timesheets that await submission and sends them with one set of signatures.
 * ReviewDailyLog waits for a known list and starts a search when there is none; Review then fixes
 * which ids are on the page when it first renders. Submitting passes the shown timesheets and the
 * signatures to submitReviewedTimesheets. A failure narrows the ids to those still pending, while
 * a success leaves the page.
 */
import { IonButton } from '@ionic/react'
import { useEffect, useState } from 'react'
import { Page } from '#/components/kit/Page'
import { getPendingSubmissionTimesheets, type TimesheetFragment } from '#/data/dashboard/documents'
import { useKnownAnswer } from '#/data/dashboard/useCachedQuery'
import { useOffline } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { RouteStore } from '#/state/navigation/RouteStore'
import { readTimesheet } from '#/timesheets/record/timesheet'
import { SubmissionSheet } from '#/timesheets/submission/SubmissionSheet'
import { useSubmission } from '#/timesheets/submission/useSubmission'
import { findPendingTimesheets } from './pendingTimesheets'
import { submitReviewedTimesheets } from './submitReviewedTimesheets'
import { TimesheetReviewList } from './TimesheetReviewList'

const oneTimesheet = () => ({
  headerLoading: t('timesheet.review.submitting'),
  messageLoading: t('timesheet.review.submittingDialog.message'),
  headerSuccess: t('timesheet.review.submittedSuccessDialog.header'),
  messageSuccess: t('timesheet.review.submittedSuccessDialog.message'),
  headerError: t('timesheet.review.submittedErrorDialog.header'),
  messageError: t('timesheet.review.submittedErrorDialog.message'),
})

const severalTimesheets = () => ({
  headerLoading: t('timesheet.review.multiSubmitting'),
  messageLoading: t('timesheet.review.multiSubmittingDialog.message'),
  headerSuccess: t('timesheet.review.multiSubmittedSuccessDialog.header'),
  messageSuccess: t('timesheet.review.multiSubmittedSuccessDialog.message'),
  headerError: t('timesheet.review.submittedErrorDialog.header'),
  messageError: t('timesheet.review.multiSubmittedErrorDialog.message'),
})

/** Everything that waits for the worker's signature, to be signed once. */
export function ReviewDailyLog() {
  const listed = useKnownAnswer(getPendingSubmissionTimesheets, {})?.pendingSubmissionTimesheets
  // The effect depends on this flag and not on the list, so a list that merely changes starts no
  // new search. An empty list counts as listed too, and leads to the page's empty text.
  const isListed = !!listed
  useEffect(() => {
    if (!isListed) void findPendingTimesheets()
  }, [isListed])
  return listed ? <Review listed={listed} /> : <Page loading title={t('timesheet.review.title')} />
}

/**
 * Looks at the timesheet as it is now, not at the copy in the list. One that can't be read is not
 * waiting.
 */
const isWaiting = (id: string) => readTimesheet(id)?.statusV2 === 'PENDING_SUBMISSION'

function Review({ listed }: { listed: readonly TimesheetFragment[] }) {
  const { offline } = useOffline()
  // One that was opened from here may have been submitted there. Those submitted here stay until the page is left.
  const [waiting, setWaiting] = useState(() => listed.map(({ id }) => id).filter(isWaiting))
  // Only the ids are held in state; the timesheets come from the current list, so edits show up.
  // An id that has left the list drops out here, and one that was added later isn't shown.
  const timesheets = listed.filter(({ id }) => waiting.includes(id))
  const { submit, sheet } = useSubmission({
    timesheets,
    texts: timesheets.length > 1 ? severalTimesheets() : oneTimesheet(),
    async send(signatures, shown) {
      // Sends the timesheets that useSubmission hands over as shown, not the ones this render has
      // at hand.
      const result = await submitReviewedTimesheets(shown, signatures)
      // What others have approved meanwhile no longer holds back the rest.
      if (!result.success) setWaiting((ids) => ids.filter(isWaiting))
      return result
    },
    onSubmitted: () => RouteStore.pop(),
  })
  return (
    <Page
      title={t('timesheet.review.title')}
      className="ion-padding"
      missing={timesheets.length === 0 && t('timesheet.review.empty')}
      footer={
        <>
          <div className="caption">{t('timesheet.review.reviewHelpText')}</div>
          <IonButton disabled={offline} onClick={submit}>
            {t('timesheet.signAndSubmit')}
          </IonButton>
        </>
      }
    >
      <TimesheetReviewList timesheets={timesheets} />
      <SubmissionSheet sheet={sheet} />
    </Page>
  )
}
