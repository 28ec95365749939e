import { observer } from 'mobx-react-lite'
import { createContext, useContext, useEffect, useState, type ReactNode } from 'react'
import { AppStore } from '#/state/stores/AppStore'
import { onActiveChange } from '#/device/lifecycle'
import { handleSessionEnd } from '../endSession'
import { isOauthLoginEnabled } from '../loginPaths'
import { watchMfaSetup } from './mfaHandOff'
import { ProviderSession } from './ProviderSession'

interface Auth {
  session: ProviderSession
  /** Leaves this app shell for the newer login path. */
  takeNewerPath: () => void
}

const AuthContext = createContext<Auth | null>(null)

/** Phones tell of several changes in a row. */
const BURST = 3000

/** Keeps the identity server's sign-in valid while the older app shell runs. */
export const AuthProvider = observer(function AuthProvider(props: {
  isAppInitialised: boolean
  takeNewerPath: () => void
  children: ReactNode
}) {
  const { isAppInitialised, takeNewerPath, children } = props
  const [session] = useState(() => new ProviderSession())
  const [isRestored, setRestored] = useState(false)
  const { isLoggedIn } = AppStore
  const needsMfa = isLoggedIn && session.authError?.errorCode === 'MFA_NOT_MET'

  useEffect(() => handleSessionEnd(session.endBoth), [session])

  useEffect(() => {
    if (isAppInitialised && isOauthLoginEnabled()) void session.restore().finally(() => setRestored(true))
  }, [isAppInitialised, session])

  useEffect(() => {
    if (!isRestored || !isLoggedIn) return
    let timer: ReturnType<typeof setTimeout> | undefined
    const stop = onActiveChange((isActive) => {
      clearTimeout(timer)
      timer = setTimeout(() => isActive && isOauthLoginEnabled() && void session.recheck(), BURST)
    })
    return () => {
      clearTimeout(timer)
      stop()
    }
  }, [isRestored, isLoggedIn, session])

  useEffect(() => (needsMfa ? watchMfaSetup(session) : undefined), [needsMfa, session])

  // They got in by another way than the one that failed.
  useEffect(() => {
    if (isLoggedIn && !needsMfa) session.setAuthError(null)
  }, [isLoggedIn, needsMfa, session])

  return <AuthContext value={{ session, takeNewerPath }}>{children}</AuthContext>
})

const notHere = (name: string) => async () => {
  throw new Error(`${name} not implemented`)
}
const nothing = () => undefined

/** The sign-in of the older app shell. In the newer one nobody logs in through it, and logging out does nothing. */
export function useAuth() {
  const auth = useContext(AuthContext)
  if (!auth)
    return {
      authError: null,
      oauthLogin: notHere('oauthLogin') as ProviderSession['oauthLogin'],
      tenantLogin: notHere('tenantLogin') as ProviderSession['tenantLogin'],
      oauthLogout: nothing,
      tenantLogout: nothing,
      updateOauthLanguagePreference: nothing,
      setAuthError: nothing,
      takeNewerPath: nothing,
    }
  const { session, takeNewerPath } = auth
  return {
    authError: session.authError,
    oauthLogin: session.oauthLogin,
    tenantLogin: session.tenantLogin,
    oauthLogout: session.oauthLogout,
    tenantLogout: session.tenantLogout,
    updateOauthLanguagePreference: session.updateOauthLanguagePreference,
    setAuthError: session.setAuthError,
    takeNewerPath,
  }
}
