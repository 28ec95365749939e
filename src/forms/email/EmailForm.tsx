import { useMemo, useRef, useState } from 'react'
import { GlobalButton } from '#/components/classic/GlobalButton'
import { Form, type DataManager } from '#/forms-engine'
import { t } from '#/foundation/texts/translator'
import { AppStore } from '#/state/stores/AppStore'
import { DialogStore } from '#/state/stores/DialogStore'
import {
  emailFieldMetadata,
  getRecipient,
  toEmail,
  type Email,
  type EmailContactDetails,
  type WrittenEmail,
} from './emailFields'
import { EmailValidationService } from './EmailValidationService'
import './EmailForm.css'

interface EmailFormProps {
  /** A translation key; null shows none. */
  title?: string | null
  disabled?: boolean
  /** Whom it comes from at first; else the user. */
  from?: string
  /** Whom it goes to at first: addresses with commas between them. */
  recipient?: string
  /** Offers the contacts of these records. */
  emailContactDetails?: EmailContactDetails
  /** Serves the contacts. */
  dataManager?: DataManager
  /** The host has a button of its own, and hears of each change. */
  noSubmit?: boolean
  /** Tells the user by itself why an e-mail did not go. `draft` names the form that was opened. */
  onSendEmail: (email: Email, draft: string) => Promise<{ success: boolean }> | void
  /** The host's own, to ask whether the e-mail is complete. */
  validationService?: EmailValidationService
}

/** An e-mail that the back end sends, with a record that its host knows. */
export function EmailForm({
  title = 'timesheet.emailSummary',
  disabled = false,
  from,
  recipient,
  emailContactDetails,
  dataManager,
  noSubmit = false,
  onSendEmail,
  validationService,
}: EmailFormProps) {
  const [validation] = useState(() => validationService ?? new EmailValidationService())
  // Beside a button of the host's nobody has to write one: only what was begun has to be whole.
  const [isWanted, setWanted] = useState(!noSubmit)
  const fields = useMemo(
    () =>
      emailFieldMetadata(emailContactDetails).map((field) => ({
        ...field,
        is_required: isWanted && field.is_required,
      })),
    [emailContactDetails, isWanted],
  )
  const [firstEmail] = useState(() => ({
    recipient: getRecipient(recipient, emailContactDetails),
    from: from ?? AppStore.token?.email ?? '',
    subject: '',
    body: '',
  }))
  const email = useRef<WrittenEmail>(firstEmail)
  const [draft] = useState(() => crypto.randomUUID())
  const [state, setState] = useState<'written' | 'sending' | 'sent'>('written')

  const send = async () => {
    if (!validation.validateEmailSummary(email.current, emailContactDetails)) return
    const isSure = await DialogStore.open({ title: 'SendEmail', body: 'email.areYouSure', hasCancel: true })
    if (!isSure) return
    setState('sending')
    const outcome = await onSendEmail(toEmail(email.current), draft)
    setState(outcome?.success ? 'sent' : 'written')
  }

  return (
    <section className="email-form">
      {title && <h2>{t(title)}</h2>}
      <Form
        metadata={fields}
        value={firstEmail}
        dataManager={dataManager}
        validationService={validation}
        ordinalType="none"
        onChange={(value, change) => {
          email.current = value as unknown as WrittenEmail
          if (!noSubmit || !change) return
          const written = toEmail(email.current)
          setWanted(!!written.recipient)
          void onSendEmail(written, draft)
        }}
      />
      {!noSubmit && (
        <GlobalButton
          buttonText={t(state === 'sent' ? 'EmailSent' : 'Send')}
          fullWidth
          isDisabled={disabled || state !== 'written'}
          onClick={send}
        />
      )}
    </section>
  )
}
