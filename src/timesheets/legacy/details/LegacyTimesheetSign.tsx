/*
 * Takes one signature for several timesheets and sends it once a dialog has been confirmed. The
 * ids come from the route, separated by commas; what is read is parted into open timesheets, which
 * are listed and signed, and closed ones, whose reasons go into the notice. `sign` checks the
 * email and opens the dialog, and `send` hands the open ones to `signSeen`. If they have changed
 * meanwhile, the signature is cleared and the list read anew; after a success the cached lists are
 * emptied and the page closes.
 */
import { useState } from 'react'
import { FailedList } from '#/components/classic/lists/FailedList'
import { GlobalButton } from '#/components/classic/GlobalButton'
import { Screen } from '#/components/classic/Screen'
import { TaggedRowsList } from '#/components/classic/TaggedRowsList'
import { InlineNotice } from '#/components/kit/InlineNotice'
import { usePagedFetch } from '#/data/queryapi/fetching/usePagedFetch'
import { getTimesheet } from '#/data/queryapi/reads'
import type { LegacyTimesheet } from '#/data/queryapi/records'
import { PagedStore } from '#/data/queryapi/stores/PagedStore'
import { whyClosed } from '#/data/queryapi/whyClosed'
import { SignatureInput } from '#/dockets/editor/SignatureInput'
import type { Email } from '#/forms/email/emailFields'
import { EmailForm } from '#/forms/email/EmailForm'
import { EmailValidationService } from '#/forms/email/EmailValidationService'
import { t } from '#/foundation/texts/translator'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { whileSessionLasts } from '#/state/session'
import { DialogStore } from '#/state/stores/DialogStore'
import { makeFormattedDate, timeRangeText } from '#/util/dates'
import { signSeen } from '../decisions'
import '../form/timesheetForm.css'

type SignProps =
  RouteProps<'/timesheets/mytimesheets/sign/:ids'> | RouteProps<'/timesheets/supervisor/sign/:ids'>

/** One signature for the timesheets that are shown. */
export function LegacyTimesheetSign({ match }: SignProps) {
  const { ids } = match.params
  const isSupervisor = match.path === '/timesheets/supervisor/sign/:ids'
  const [reads, setReads] = useState(0)
  // `reads` is part of the key, so that counting it up fetches the same ids again: '7,9 0' becomes
  // '7,9 1'.
  const list = usePagedFetch(`${ids} ${reads}`, () => readAll(ids.split(','), isSupervisor), Infinity)
  // Who was quicker has signed: theirs are left out.
  const open = list.nodes.filter((timesheet) => !whyClosed(timesheet))
  // An open timesheet has no reason and adds nothing here, so just the texts of the closed ones
  // remain for the notice.
  const closed = list.nodes.flatMap((timesheet) => whyClosed(timesheet) ?? [])
  const [signature, setSignature] = useState<string | null>(null)
  const [name, setName] = useState('')
  const [email, setEmail] = useState<Email | null>(null)
  /** Why the last signature was not taken: a banner would lie over the pad. */
  const [refusal, setRefusal] = useState('')
  // Made once and shared with the `EmailForm`. That form has no submit button here, so `sign` has
  // to start the check itself.
  const [validation] = useState(() => new EmailValidationService())

  // No recipient means that no email is wanted, which is fine. With one, sender and subject must
  // be filled in as well.
  const isEmailWhole = !email?.recipient || (!!email.from && !!email.subject)
  // A name of blanks does not count, nor is there anything to sign when all the timesheets turn
  // out to be closed.
  const canSign = !!signature && !!name.trim() && isEmailWhole && open.length > 0
  const send = () =>
    whileSessionLasts(async (here) => {
      // Remembered before the wait and compared after it: if the user has moved on meanwhile,
      // `popModal` would close some other page.
      const { actionId } = RouteStore
      LegacyAnalytics.track('Timesheet', 'Details', 'Timesheet Signed')
      const answer = await here(
        signSeen({ timesheets: open, isSupervisor, shows: toRow }, email, {
          signature: signature!,
          name: name.trim(),
        }),
      )
      // Only an answer with `isUnanswered` set to false leaves its error on the page; any other
      // one clears what the last attempt left there.
      setRefusal('isUnanswered' in answer && answer.isUnanswered === false ? answer.error : '')
      if ('isChanged' in answer) {
        // It was drawn under something else.
        setSignature(null)
        setReads(reads + 1)
      }
      // The page stays open with name and email as they were typed, ready for another attempt.
      if (!answer.success) return
      PagedStore.timesheets.flushCache()
      if (RouteStore.actionId === actionId) RouteStore.popModal()
    })
  const sign = () => {
    // Checked before the dialog opens, so that nobody confirms a signature whose email is then
    // turned down.
    if (email?.recipient && !validation.validateEmailSummary(email)) return
    void DialogStore.open({
      title: 'SendEmail',
      body: 'signature.areYouSure',
      hasCancel: true,
      onSuccessClick: send,
    })
  }
  return (
    <Screen title="SignTimesheets" location={match.url}>
      <Screen.Content>
        {list.hasFailed ? (
          <FailedList onRetry={() => void list.loadMore()} />
        ) : (
          <TaggedRowsList rows={open.map(toRow)} isLoading={list.isLoading} />
        )}
        <InlineNotice severity="alert" message={closed.join(' ') || refusal} />
        <div className="timesheet-form-section">
          <SignatureInput
            name={name}
            signature={signature}
            onNameChange={setName}
            onSignatureChange={setSignature}
          />
        </div>
        <EmailForm noSubmit validationService={validation} onSendEmail={setEmail} />
      </Screen.Content>
      <Screen.ToolbarButtons grow>
        <GlobalButton
          buttonText={t('Close')}
          variant="ghost"
          color="secondary"
          onClick={RouteStore.popModal}
        />
        <GlobalButton buttonText={t('Sign')} icon="signature" isDisabled={!canSign} onClick={sign} />
      </Screen.ToolbarButtons>
    </Screen>
  )
}

/** Those that can be had. */
async function readAll(ids: readonly string[], isSupervisor: boolean): Promise<LegacyTimesheet[] | null> {
  const found = await Promise.all(ids.map((id) => getTimesheet(id, isSupervisor, true)))
  const timesheets = found.filter((timesheet) => timesheet !== null)
  // Missing timesheets are passed over: of three ids with one not found, two are shown. When none
  // is left the result is null, not an empty list.
  return timesheets.length > 0 ? timesheets : null
}

/**
 * Used for the listed rows and as `shows` for `signSeen`, so the decision is measured by exactly
 * what the signer could read. A field added here becomes part of that comparison too.
 */
function toRow({ id, user, submitted_date, start_time, end_time }: LegacyTimesheet) {
  const date = submitted_date && makeFormattedDate(submitted_date).as('longStringDate')
  const times = start_time && end_time && timeRangeText({ start_time, end_time })
  // Joined from what there is: day and times with a colon between them, or one of them alone
  // without a stray colon.
  return { key: id, text: user?.full_name ?? '', secondary: [date, times].filter(Boolean).join(': ') }
}
