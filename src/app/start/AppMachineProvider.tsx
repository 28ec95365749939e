import { createActorContext } from '@xstate/react'
import type { ReactNode } from 'react'
import { AppStartMachine } from './AppStartMachine'

const AppMachine = createActorContext(AppStartMachine)

/** Runs the start-up machine for as long as the page lives. */
export function AppMachineProvider({ children }: { children: ReactNode }) {
  return <AppMachine.Provider>{children}</AppMachine.Provider>
}

export function useAppMachine() {
  const { send } = AppMachine.useActorRef()
  return { state: AppMachine.useSelector((snapshot) => snapshot), send }
}
