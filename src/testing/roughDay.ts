import { DateTime } from 'luxon'
import { expect, vi } from 'vitest'
import type { playRandomDays } from './randomDay'
import type { playWorker } from './workerOnPlatform'

type Worker = ReturnType<typeof playWorker>
type App = Awaited<ReturnType<Worker['open']>>

const refusal = { status: 200, body: { data: null, errors: [{ message: 'The period is closed' }] }, times: 1 }
const faults = [
  { noAnswer: 'unsent', times: 1 },
  { noAnswer: 'lost', times: 1 },
  { status: 503, times: 1 },
  { status: 401, times: 1 },
  { delay: 60, times: 2 },
  refusal,
] as const

/** The app's patience is long, a test's is not. */
const { setTimeout } = globalThis
const QUICKER = 25
export const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms))

/** For a test of random days: a worker's phone, while connection and servers do as they like. */
export async function playRoughDay(
  worker: Worker,
  { log, random, chance, pick }: ReturnType<ReturnType<typeof playRandomDays>>,
  operations: readonly string[],
) {
  const note = (text: string) => void log.push(`${DateTime.now().toFormat('HH:mm')} ${text}`)
  vi.stubGlobal('setTimeout', (run: () => void, ms = 0, ...given: []) =>
    setTimeout(run, ms / QUICKER, ...given),
  )
  let isOnline = true
  let app: App = await worker.open()

  function setConnection(online: boolean) {
    isOnline = online
    if (online) app.goOnline()
    else app.goOffline()
  }

  return {
    note,
    get app() {
      return app
    },
    get isOnline() {
      return isOnline
    },

    /** The app is ended at this moment, whatever it is doing, and started anew. */
    async reopen(online: boolean, userId?: number) {
      app.close()
      isOnline = online
      app = await worker.open({ isOnline, userId })
      await vi.waitFor(() => expect(app.service.getSnapshot().matches('initialising')).toBe(false))
      note(isOnline ? 'opened online' : 'opened offline')
    },

    async spoil() {
      if (chance(0.4)) {
        setConnection(!isOnline)
        note(isOnline ? 'online' : 'offline')
      }
      if (chance(0.3)) {
        // What arrives after the next look for it is there twice, unless the servers know it by its key.
        const possible = faults.filter((fault) => worker.platform.takesWriteKeys || !('delay' in fault))
        const failure = { operation: pick(operations), ...pick(possible) }
        note(JSON.stringify(failure))
        worker.platform.fail(failure)
      }
      worker.takePosition(chance(0.5) ? 0 : 1500 * random())
      if (isOnline && chance(0.3)) {
        note('refresh')
        void app.fetchDay().catch(() => undefined)
      }
      if (chance(0.2)) {
        note('to the background')
        void app.saveCache()
      }
      if (chance(0.15)) await app.signIn()
    },

    /** Everything that can arrive has arrived; `decide` deals with what was refused. */
    async settle(decide: (failed: ReturnType<App['failed']>) => unknown = () => undefined) {
      worker.platform.recover()
      setConnection(true)
      for (let tries = 0; app.changes().length > 0; tries++) {
        if (tries > 100)
          throw new Error(
            JSON.stringify(
              app.changes().map((change) => [change.getSnapshot().value, change.getSnapshot().context]),
            ),
          )
        setConnection(false)
        setConnection(true)
        worker.pass(0.2)
        await pause(30)
        await decide(app.failed())
      }
    },
  }
}
