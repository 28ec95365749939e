/*
 * Chooses between the landing page, a loader and the view of the tenants from the state of the
 * authentication machine.
 */
import { AuthorisationProvider } from '#/auth/AuthorisationProvider'
import { useGoneOfflineToast } from '#/foundation/hooks'
import { AppLoader } from '../root/AppLoader'
import { useAuthentication } from './AuthenticationProvider'
import { AuthorisedView } from './AuthorisedView'
import { LoginLanding } from './LoginLanding'

/** What the user sees of the sign-in at the identity server. */
export function AuthenticatedView() {
  useGoneOfflineToast()
  const { state, send } = useAuthentication()
  if (state?.matches('unauthenticated'))
    return <LoginLanding onLogin={() => send({ type: 'LOGIN' })} errorMessage={state.context.errorMessage} />
  // The child is invoked by the authenticated state and stops with it. While logging in or out, or
  // with no state at all, there is no actor and the loader shows.
  const authorisationActor = state?.matches('authenticated') && state.children.authorisationMachine
  if (!authorisationActor) return <AppLoader />
  return (
    <AuthorisationProvider authorisationActor={authorisationActor}>
      <AuthorisedView />
    </AuthorisationProvider>
  )
}
