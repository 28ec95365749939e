/** Long numbers without a leading 0 carry their country code: those get the "+" that dialling needs. */
export function normalisePhoneNumber<Text extends string | null | undefined>(text: Text): Text | string {
  return text && text.length >= 10 && !/^[0+]/.test(text) ? `+${text}` : text
}
