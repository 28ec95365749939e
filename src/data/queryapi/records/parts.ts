import { number, orNull, text } from '../fragment'

/** What many records hold of others. */

export const named = { id: number, name: text }
export const person = { id: number, full_name: text }
export const place = { latitude: number, longitude: number }
export const maybeText = orNull(text)
export const maybeNumber = orNull(number)

/** As the pickers of the forms hold a chosen record. */
export const choice = { id: number, 'label: name': text }

export const orderContact = {
  first_name: maybeText,
  last_name: maybeText,
  office_phone: maybeText,
  email: maybeText,
  mobile: maybeText,
}

export const orderAttachment = {
  id: number,
  attachment_url: maybeText,
  name: text,
  size: maybeNumber,
  created_time: maybeText,
}
