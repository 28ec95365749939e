/*
 * Boils down whatever was thrown during a sign-in to a code that the login screen can act on.
 */
import type { AuthorisationErrorDetails } from '../authorisationError'
import { toAuthErrorMessage } from '../authorisationError'

export type AuthErrorCode = 'AUTH_TYPE_NOT_MET' | 'SWITCH_NEW_AUTH' | 'INTERNAL_ERROR' | 'MFA_NOT_MET'

export interface AuthError {
  errorCode: AuthErrorCode
  errorPayload?: { requiredAuthType?: string }
}

/** What the login screen is told of a failure. */
export function toAuthError(error: unknown): AuthError {
  const id = toAuthErrorMessage(error)?.id
  if (id === 'mfaNotMet') return { errorCode: 'MFA_NOT_MET' }
  if (id !== 'authTypeNotMet') return { errorCode: 'INTERNAL_ERROR' }
  // The cast holds because only an error recognised as authTypeNotMet gets this far; anything
  // unrecognised has left as INTERNAL_ERROR.
  const { requiredAuthType } = error as AuthorisationErrorDetails
  return { errorCode: 'AUTH_TYPE_NOT_MET', errorPayload: { requiredAuthType } }
}
