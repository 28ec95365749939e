/*
 * Takes a diary through sign-off: a button, checks before signing, a sheet with the e-mail and
 * signature steps, and the submission behind a dialog. A tap records what the diary showed at that
 * moment in `seen`; that same value opens the sheet and is later sent along as what was signed.
 * The checks either pass it on to setSeen or leave the sheet closed. SignOffSteps collects
 * addresses and signatures, and submit adds the weather before it calls submitSiteDiary.
 */
import { IonButton } from '@ionic/react'
import { alertCircleOutline } from 'ionicons/icons'
import { useState } from 'react'
import { openGlobalDialog } from '#/components/kit/openGlobalDialog'
import { runBehindDialog } from '#/components/kit/runBehindDialog'
import { Sheet } from '#/components/kit/Sheet'
import type { SupervisorSiteDiaryFragment } from '#/data/dashboard/documents'
import type { Weather } from '#/data/weatherHistory'
import { t } from '#/foundation/texts/translator'
import { hasUnansweredRequiredFields } from '#/forms/answers/answers'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { isMe } from '#/state/isMe'
import { SignatureForm } from '#/timesheets/submission/SignatureSheet'
import { useRequiredFormsCheck } from '#/timesheets/submission/useRequiredFormsCheck'
import { contentOf } from '../diaryContent'
import { getIncompleteTimesheetIds } from '../linkedTimesheets'
import { readDiaryQuestions } from '../questions/diaryQuestions'
import { shownSiteDiary } from '../readSiteDiary'
import { formatSiteDiaryIdentifier, type SiteDiaryIdentifier } from '../siteDiaryIdentifier'
import type { SiteDiaryData } from '../useSiteDiary'
import { EmailStep, toEmailContacts } from './EmailStep'
import { submitSiteDiary, type SignOff } from './submitSiteDiary'

interface SignOffButtonProps {
  siteDiaryIdentifier: SiteDiaryIdentifier
  data: SiteDiaryData
  siteDiary: SupervisorSiteDiaryFragment
  findWeather: () => Promise<readonly Weather[]>
  /** The supervisor has seen that the diary was taken. */
  onSubmitted: () => void
}

/** What stood on the page when the supervisor tapped its button, and its name. */
interface Seen {
  shown: ReturnType<typeof contentOf>
  draft: string
}

/**
 * A diary can be signed once it has been started, no linked timesheet is still incomplete and no
 * required question is left open; the button is disabled until all three hold.
 */
const isReady = (siteDiary: SupervisorSiteDiaryFragment, { linkedTimesheets }: SiteDiaryData): boolean => {
  const { questions, answers } = readDiaryQuestions(siteDiary)
  return (
    siteDiary.status !== 'NOT_STARTED' &&
    getIncompleteTimesheetIds(linkedTimesheets).length === 0 &&
    !hasUnansweredRequiredFields(questions, answers)
  )
}

function askWithoutTimesheets(onConfirm: () => void): void {
  openGlobalDialog({
    header: t('siteDiary.dialog.noTimehsheets.header'),
    message: t('siteDiary.dialog.noTimehsheets.message'),
    secondaryMessage: t('siteDiary.dialog.noTimehsheets.messageSecondary'),
    icon: { icon: alertCircleOutline, color: 'danger' },
    primaryButton: {
      text: t('Submit'),
      onClick() {
        LegacyAnalytics.track('Site Diary V3', 'No timesheets Dialog', 'Confirm create empty sd')
        onConfirm()
      },
    },
    secondaryButton: { text: t('Cancel') },
  })
}

/** The way of a diary to the office: the supervisor's required forms, who gets it by e-mail, the signatures, sending. */
export function SignOffButton(props: SignOffButtonProps) {
  const { siteDiaryIdentifier, data, siteDiary, findWeather, onSubmitted } = props
  const { orderId, date } = siteDiaryIdentifier
  // Null means that the sheet is closed, so closing also forgets what was seen and the next tap
  // records it anew.
  const [seen, setSeen] = useState<Seen | null>(null)
  const close = () => setSeen(null)
  // Only the supervisor's own allocations are checked for forms. What start is given comes back
  // through onComplete.
  const requiredForms = useRequiredFormsCheck<Seen>({
    subject: formatSiteDiaryIdentifier(orderId, date),
    allocations: data.trackingAllocations.filter(({ worker }) => isMe(worker)),
    onComplete: setSeen,
  })
  const start = () => {
    // Taken before any dialog or form opens, so that a change arriving meanwhile doesn't pass as
    // something the supervisor saw. modifiedAt gives a changed diary another draft name.
    const now: Seen = {
      shown: contentOf(shownSiteDiary(siteDiaryIdentifier)!),
      draft: `${siteDiary.id} ${siteDiary.modifiedAt}`,
    }
    // Without linked timesheets the confirmation comes first and leads straight to the sheet; the
    // forms check applies only to diaries with timesheets, and only while the flag is on.
    if (data.linkedTimesheets.length === 0) askWithoutTimesheets(() => setSeen(now))
    else if (FeatureFlags.today_is_special.isEnabled()) requiredForms.start(now)
    else setSeen(now)
  }

  const submit = (signOff: Omit<SignOff, 'weather'>) =>
    void runBehindDialog(
      {
        headerLoading: t('siteDiary.signoff.dialog.loading.header'),
        messageLoading: t('siteDiary.signoff.dialog.loading.message'),
        messageSuccess: t('siteDiary.signoff.dialog.success.message'),
        messageError: t('siteDiary.signoff.dialog.error.message'),
      },
      async () => {
        // Submit is called from the sheet, which is open only while `seen` is set.
        const { shown, draft } = seen!
        const signed = { ...signOff, shown, weather: await findWeather() }
        const result = await submitSiteDiary(siteDiaryIdentifier, signed, draft)
        // What has changed is to be seen first, and signed anew. After a refusal all that was drawn is still there.
        if (result.success || result.isChanged) close()
        // Returned as it is, so the dialog gets the failure; progress is tracked only for a diary
        // that was taken.
        if (!result.success) return result
        const hasProgress = !!siteDiary.orderActivityActuals?.length
        LegacyAnalytics.track('Site Diary', 'Contains Progress', hasProgress ? 'True' : 'False')
        return result
      },
      onSubmitted,
    )

  return (
    <>
      <IonButton disabled={!isReady(siteDiary, data)} onClick={start}>
        {t('siteDiary.signOffModal.signAndSubmit')}
      </IonButton>
      <Sheet isOpen={!!seen} onClose={close}>
        <SignOffSteps
          contacts={siteDiary.order?.contacts?.edges.map(({ node }) => node) ?? []}
          onCancel={close}
          onSign={submit}
        />
      </Sheet>
    </>
  )
}

interface SignOffStepsProps {
  contacts: Parameters<typeof toEmailContacts>[0]
  onCancel: () => void
  onSign: (signOff: Omit<SignOff, 'weather'>) => void
}

function SignOffSteps({ contacts, onCancel, onSign }: SignOffStepsProps) {
  // Null means that the e-mail step is still to come. With no contacts there is nobody to choose,
  // so the step is skipped with an empty list.
  const [emails, setEmails] = useState<string[] | null>(contacts.length > 0 ? null : [])
  // An empty array is truthy, so Skip also leads on to the signatures.
  if (!emails)
    return <EmailStep contacts={toEmailContacts(contacts)} onCancel={onCancel} onNext={setEmails} />
  return (
    <SignatureForm
      isClientAsked
      title={t('siteDiary.signOffModal.signAndSubmit')}
      signButtonText={t('Submit')}
      onSign={(signatures) => onSign({ signatures, emails })}
      onClose={onCancel}
    />
  )
}
