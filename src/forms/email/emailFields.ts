/*
 * Describes the fields of an e-mail and converts its recipients between two shapes. Without
 * contacts the recipient is plain text from start to end; with contacts it is a list of choices,
 * which getRecipient builds from text and toEmail turns back into text for sending.
 */
import type { EntityId } from '#/data/queryapi/stores/entityTypes'
import { hasAddresses, recipientField, type FieldMetadata, type Recipient } from '#/forms-engine'
import { t } from '#/foundation/texts/translator'
import { getEmailRecipient } from '#/util/getEmailRecipient'

/** Whose contacts are offered as recipients. */
export interface EmailContactDetails {
  clientId: EntityId | null
  projectId: EntityId | null
  supplierId: EntityId | null
}

export interface WrittenEmail {
  /** A list where contacts are offered. */
  recipient: string | readonly Recipient[] | null
  from: string
  subject: string
  body: string
}

/**
 * What recipientField returns is spread last, so it can replace the settings above it in the
 * recipient's field.
 */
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
  // With contacts on offer, no address means null and not an empty text.
  if (!addresses) return null
  return getEmailRecipient(addresses).map((value) => ({ label: value, value, freeText: true }))
}

/** With the addresses as one text, commas between them. */
export function toEmail({ recipient, ...email }: WrittenEmail) {
  const addresses = typeof recipient === 'string' ? [recipient] : (recipient ?? []).map(({ value }) => value)
  return { ...email, recipient: addresses.join(', ') }
}
export type Email = ReturnType<typeof toEmail>
