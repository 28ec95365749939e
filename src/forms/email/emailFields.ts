import { formValidators, isEmailAddress } from '#/components/classic/fields/formValidators'
import type { EntityId } from '#/data/queryapi/stores/entityTypes'
import type { FieldMetadata, Validation } from '#/forms-engine'
import { t } from '#/foundation/texts/translator'

/** Whose contacts are offered as recipients. */
export interface EmailContactDetails {
  clientId: EntityId | null
  projectId: EntityId | null
  supplierId: EntityId | null
}

/** A contact, or an address that was typed. */
interface Recipient {
  label: string
  value: string
  freeText?: boolean
}

export interface WrittenEmail {
  /** A list where contacts are offered. */
  recipient: string | readonly Recipient[] | null
  from: string
  subject: string
  body: string
}

const hasAddresses: Validation = ({ fieldValue, formValue }) => {
  const message = formValidators.email(fieldValue, formValue)
  return message ? [message] : []
}

/** A contact has an address of its own. */
const hasTypedAddresses: Validation = ({ fieldValue }) => {
  const chosen = (fieldValue ?? []) as readonly Recipient[]
  const isWrong = chosen.some(({ freeText, value }) => freeText && !isEmailAddress(value.trim()))
  return isWrong ? [t('formValidation.email')] : []
}

const recipientField = (emailContactDetails?: EmailContactDetails): Partial<FieldMetadata> =>
  emailContactDetails
    ? {
        type: 'contact',
        parent_type: 'chipahead',
        placeholder: t('SendTo'),
        allowFreeText: true,
        query_params: { emailContactDetails, hasEmail: true },
        validation: hasTypedAddresses,
      }
    : { validation: hasAddresses }

export const emailFieldMetadata = (emailContactDetails?: EmailContactDetails): FieldMetadata[] => [
  {
    id: 'recipient',
    type: 'text',
    icon: 'email',
    floatingLabelText: t('SendTo'),
    is_required: true,
    ...recipientField(emailContactDetails),
  },
  {
    id: 'from',
    type: 'text',
    icon: 'email',
    floatingLabelText: t('YourEmail'),
    is_required: true,
    validation: hasAddresses,
  },
  { id: 'subject', type: 'text', floatingLabelText: t('EmailSubject'), is_required: true },
  { id: 'body', type: 'text', multiLine: true, floatingLabelText: t('EmailBody') },
]

/** What the recipient's field begins with. */
export function getRecipient(
  addresses = '',
  emailContactDetails?: EmailContactDetails,
): WrittenEmail['recipient'] {
  if (!emailContactDetails) return addresses
  if (!addresses) return null
  return addresses.split(',').map((address) => {
    const value = address.trim()
    return { label: value, value, freeText: true }
  })
}

/** With the addresses as one text, commas between them. */
export function toEmail({ recipient, ...email }: WrittenEmail) {
  const addresses = typeof recipient === 'string' ? [recipient] : (recipient ?? []).map(({ value }) => value)
  return { ...email, recipient: addresses.join(', ') }
}
export type Email = ReturnType<typeof toEmail>
