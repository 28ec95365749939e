import { useSelector } from '@xstate/react'
import { createContext, useContext, type ReactNode } from 'react'
import type { ActorRefFrom, SnapshotFrom } from 'xstate'
import type { authorisationMachine } from './authorisationMachine'

type AuthorisationActor = ActorRefFrom<typeof authorisationMachine>

interface Authorisation {
  /** Absent on the older login paths, where nobody hears what is sent. */
  state?: SnapshotFrom<typeof authorisationMachine>
  send: AuthorisationActor['send']
}

const AuthorisationContext = createContext<Authorisation>({ send: () => undefined })

export function AuthorisationProvider(props: {
  authorisationActor: AuthorisationActor
  children: ReactNode
}) {
  const { authorisationActor, children } = props
  const state = useSelector(authorisationActor, (snapshot) => snapshot)
  return (
    <AuthorisationContext value={{ state, send: authorisationActor.send }}>{children}</AuthorisationContext>
  )
}

export const useAuthorisation = (): Authorisation => useContext(AuthorisationContext)
