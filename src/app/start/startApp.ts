import { type ActorRefFrom, createActor, type SnapshotFrom } from 'xstate'
import { wait } from '#/util/wait'
import { AppStartMachine } from './AppStartMachine'

export type AppActor = ActorRefFrom<typeof AppStartMachine>

/** Milliseconds in which the page's own spinner says enough. */
const SPINNER_MS = 400

/**
 * Starts the app. `hasScreen` resolves once one of its machines has come to a screen, or when that takes longer: a start
 * that draws nothing on its way is a shorter one.
 */
export function startApp(): { app: AppActor; hasScreen: Promise<void> } {
  let showScreen: () => void
  const screen = new Promise<void>((resolve) => (showScreen = resolve))
  const app = createActor(AppStartMachine, {
    inspect(event) {
      if (event.type !== '@xstate.snapshot') return
      const snapshot = event.snapshot as Partial<SnapshotFrom<typeof AppStartMachine>>
      if (snapshot.hasTag?.('screen')) showScreen()
    },
  })
  app.start()
  return { app, hasScreen: Promise.race([screen, wait(SPINNER_MS)]) }
}
