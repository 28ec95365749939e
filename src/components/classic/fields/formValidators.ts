import { DateTime } from 'luxon'
import { t } from '#/foundation/texts/translator'
import { getEmailRecipient } from '#/util/getEmailRecipient'

/** Gives a translated message, or null for a value that passes. */
export type Validator<Value = unknown, Values = unknown> = (value: Value, values: Values) => string | null

const address = /^[\w!#$%&*+./=?^`{|}~’-]+@[a-z\d-]+(\.[a-z\d-]+)*$/i
export const isEmailAddress = (text: string): boolean => address.test(text)

const failsWhen =
  (isWrong: (value: unknown) => boolean, key: string): Validator =>
  (value) =>
    isWrong(value) ? t(key) : null

const instant = (date: unknown) => DateTime.fromISO(String(date)).toMillis()

type DateRule = (date: string | null | undefined, key: string) => Validator

export const formValidators = {
  /** One address, or several with commas between them. */
  email: failsWhen(
    (value) => !!value && !getEmailRecipient(String(value)).every(isEmailAddress),
    'formValidation.email',
  ),
  phoneNumber: failsWhen(
    (value) => !!value && !/^\+?[\d\s()x-]+$/.test(String(value)),
    'formValidation.phoneNumber',
  ),
  /** Nought is no answer either. */
  isRequired: failsWhen((value) => !value, 'formValidation.isRequired'),
  isPositive: failsWhen((value) => !(Number(value) > 0), 'formValidation.positiveNumber'),
  /** The value lies before the date. A missing date passes, as a missing value does. */
  afterDate: ((date, key) => failsWhen((value) => instant(value) < instant(date), key)) satisfies DateRule,
  beforeDate: ((date, key) => failsWhen((value) => instant(date) < instant(value), key)) satisfies DateRule,
}
