/*
 * Shares the authentication actor's snapshot and send through a context, in such a way that
 * useAuthentication also works where no such actor runs.
 */
import { useSelector } from '@xstate/react'
import { createContext, useContext, type ReactNode } from 'react'
import type { ActorRefFrom, SnapshotFrom } from 'xstate'
import type { authenticationMachine } from './authenticationMachine'

type AuthenticationActor = ActorRefFrom<typeof authenticationMachine>

interface Authentication {
  /** Absent on the older login paths, where nobody hears what is sent. */
  state?: SnapshotFrom<typeof authenticationMachine>
  send: AuthenticationActor['send']
}

/**
 * Without a provider, state is absent and send drops the event, so callers need no check before
 * sending.
 */
const AuthenticationContext = createContext<Authentication>({ send: () => undefined })

export function AuthenticationProvider(props: {
  authenticationActor: AuthenticationActor
  children: ReactNode
}) {
  const { authenticationActor, children } = props
  // Selecting the whole snapshot renders again on each change of state or context.
  const state = useSelector(authenticationActor, (snapshot) => snapshot)
  return (
    <AuthenticationContext value={{ state, send: authenticationActor.send }}>
      {children}
    </AuthenticationContext>
  )
}

export const useAuthentication = (): Authentication => useContext(AuthenticationContext)
