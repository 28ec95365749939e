import { t } from '#/foundation/texts/translator'
import type { AuthErrorMessage } from './AuthErrorMessage'
import { Refusal } from './refusal'

const SEPARATOR = '+-+'

/** The ids with the keys of their texts; `refused` marks what only an administrator or another login can change. */
const errors = {
  tenantInactive: { key: 'tenantInactive', refused: true },
  userHasNoAccessToAnyTenant: { key: 'userHasNoAccessAnyTenant', refused: true },
  userHasNoAccess: { key: 'userHasNoAccessToTenant', refused: true },
  authTypeNotMet: { key: 'authTypeNotMet', refused: true },
  mfaNotMet: { key: 'mfaNotMet', refused: true },
  tenantToAuthoriseCannotBeDetermined: { key: 'tenantToAuthoriseCannotBeDetermined', refused: false },
  internalServerError: { key: 'internalError', refused: false },
  offline: { key: 'offlineError', refused: false },
}
export type AuthorisationErrorId = keyof typeof errors

export interface AuthorisationErrorDetails {
  tenantName?: string
  currentAuthType?: string
  requiredAuthType?: string
}

/** An error whose message carries the id and both texts, in the language in force now. */
export function authorisationError(
  id: AuthorisationErrorId,
  details: AuthorisationErrorDetails = {},
  Kind: new (message: string) => Error = errors[id].refused ? Refusal : Error,
): Error & AuthorisationErrorDetails {
  const { tenantName = '', currentAuthType = '', requiredAuthType = '' } = details
  const key = `authorisation.${errors[id].key}`
  const primary = t(`${key}.primary`, tenantName, requiredAuthType)
  const secondary = t(`${key}.secondary`, currentAuthType, requiredAuthType)
  const message = [id, primary, secondary].join(SEPARATOR)
  return Object.assign(new Kind(message), details)
}

/** What the sign-in views show of any failure; one that isn't ours gets the texts of an internal error. */
export function toAuthErrorMessage(error: unknown): AuthErrorMessage | null {
  const message = (error as Error | undefined)?.message
  if (!message) return null
  const [id = '', primary, secondary] = message.split(SEPARATOR)
  return {
    id,
    primary: primary ?? t('authorisation.internalError.primary'),
    secondary: secondary ?? t('authorisation.internalError.secondary'),
  }
}
