import type { AuthErrorMessage } from '#/auth/AuthErrorMessage'
import { Banner } from '#/components/kit/Banner'

/** Why the last try to sign in came to nothing. */
export function SignInError({ message }: { message?: AuthErrorMessage }) {
  if (!message) return null
  const { primary, secondary } = message
  return <Banner displayType="inline" messageType="alert" primaryText={primary} secondaryText={secondary} />
}
