/*
 * Describes the small e-mail form below the questions and turns its answers into what is sent. The
 * contact details come from the records chosen in the main form and decide what kind of recipient
 * field is offered. The same transformation serves for sending and for telling whether an e-mail
 * was begun.
 */
import { List, Map as PersistentMap } from 'immutable'
import { t } from '#/foundation/texts/translator'
import type { FieldMetadata } from '../FieldMetadata'
import type { FormMetadata } from '../FormMetadata'
import type { PreparedFormResult } from '../FormResult'
import type { FormValueMap } from '../FormValueMap'
import type { Validation } from '../Validation'
import { recipientField } from './recipientField'

/** Whose contacts may get the answers. */
interface EmailContactDetails {
  /**
   * Null means that no such record is chosen yet.
   */
  supplier: number | null
  client: number | null
  project: number | null
}

/**
 * A missing record gives NaN and so null, and an id of 0 becomes null as well; the text '12' gives
 * 12.
 */
const idOf = (value: FormValueMap, type: keyof EmailContactDetails): number | null =>
  parseInt(String(value.getIn([type, 'value'])), 10) || null

/** The records chosen ahead of the questions, if the template asks for any. */
export function getEmailContactDetails(
  form: FormMetadata,
  value: FormValueMap,
): EmailContactDetails | undefined {
  // Undefined leads to a plain text field for addresses. Once a record is required, the object is
  // returned even with three nulls, and contacts are offered.
  if (!form.require_client && !form.require_project && !form.require_supplier) return undefined
  return {
    supplier: idOf(value, 'supplier'),
    client: idOf(value, 'client'),
    project: idOf(value, 'project'),
  }
}

/** An e-mail that was begun needs somebody to go to. */
const requiredOnceBegun: Validation = ({ fieldValue, formValue: { subject, message } }) =>
  !fieldValue && (subject || message) ? [t('field.validation.required')] : []

export function emailFormValidation(contacts?: EmailContactDetails): FieldMetadata[] {
  // The validation is taken out so that the spread below can't put it in place of the combined
  // one. The spread does replace the type 'text' with 'contact' where contacts are offered.
  const { validation, ...recipient } = recipientField(
    contacts && {
      clientId: contacts.client,
      projectId: contacts.project,
      supplierId: contacts.supplier,
    },
  )
  return [
    {
      id: 'to',
      type: 'text',
      icon: 'email',
      floatingLabelText: t('SendTo'),
      ...recipient,
      validation: (props) => [...(requiredOnceBegun(props) ?? []), ...(validation(props) ?? [])],
    },
    { id: 'subject', type: 'text', floatingLabelText: t('EmailSubject') },
    { id: 'message', type: 'text', multiLine: true, floatingLabelText: t('EmailBody') },
  ]
}

/** The e-mail as the server sends it. */
export function transformContactEmailData(email: FormValueMap): NonNullable<PreparedFormResult['email']> {
  // Either a typed text or a List of recipient maps; two of those become one text, joined by a
  // comma and a space.
  const to = email.get('to')
  const addresses = List.isList(to)
    ? to.map((recipient) => PersistentMap.isMap(recipient) && recipient.get('value')).join(', ')
    : to
  return {
    to: String(addresses ?? ''),
    subject: String(email.get('subject') ?? ''),
    message: String(email.get('message') ?? ''),
  }
}

/**
 * Looks at the transformed texts, so a field that was emptied again counts as no data, just like
 * one never touched.
 */
export const emailHasData = (email: FormValueMap): boolean =>
  Object.values(transformContactEmailData(email)).some(Boolean)
