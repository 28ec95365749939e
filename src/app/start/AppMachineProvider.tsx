/*
 * Hands the start-up actor down through a context and gives components its current snapshot and
 * its send.
 */
import { useSelector } from '@xstate/react'
import { createContext, useContext, type ReactNode } from 'react'
import type { AppActor } from './startApp'

const AppMachine = createContext<AppActor | null>(null)

/** Makes the start-up machine known to everything beneath. */
export const AppMachineProvider = (props: { app: AppActor; children: ReactNode }) => (
  <AppMachine value={props.app}>{props.children}</AppMachine>
)

export function useAppMachine() {
  // Needs AppMachineProvider above it: elsewhere app is null and reading send throws.
  const app = useContext(AppMachine)!
  return { state: useSelector(app, (snapshot) => snapshot), send: app.send }
}
