import { formValidators, isEmailAddress } from '#/components/classic/fields/formValidators'
import { t } from '#/foundation/texts/translator'
import type { FieldMetadata } from '../FieldMetadata'
import type { Validation } from '../Validation'

/** A contact, or an address that was typed. */
export interface Recipient {
  label: string
  value: string
  freeText?: boolean
}

export const hasAddresses: Validation = ({ fieldValue, formValue }) => {
  const message = formValidators.email(fieldValue, formValue)
  return message ? [message] : []
}

/** A contact has an address of its own. */
const hasTypedAddresses: Validation = ({ fieldValue }) => {
  const chosen = (fieldValue ?? []) as readonly Recipient[]
  const isWrong = chosen.some(({ freeText, value }) => freeText && !isEmailAddress(value.trim()))
  return isWrong ? [t('formValidation.email')] : []
}

/** Takes typed addresses, and offers the contacts of these records if there are any. */
export const recipientField = (
  emailContactDetails?: object,
): Partial<FieldMetadata> & { validation: Validation } =>
  emailContactDetails
    ? {
        type: 'contact',
        parent_type: 'chipahead',
        placeholder: t('SendTo'),
        allowFreeText: true,
        isWholeText: isEmailAddress,
        query_params: { emailContactDetails, hasEmail: true },
        validation: hasTypedAddresses,
      }
    : { type: 'text', validation: hasAddresses }
