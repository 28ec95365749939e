import { IDBFactory } from 'fake-indexeddb'
import { autorun, runInAction } from 'mobx'
import { afterEach, vi } from 'vitest'
import type { DialogStore } from '#/state/stores/DialogStore'
import { seeded } from '../../local-platform/seeded'
import type { RunningPlatform } from '../../local-platform'

/** What a phone keeps while somebody else is at work. */
export const newPhone = () => ({ phone: new IDBFactory(), page: {} as Record<string, string> })

/** Turns to somebody's phone, as they have left it. */
export function takePhone({ phone, page }: ReturnType<typeof newPhone>): void {
  vi.stubGlobal('indexedDB', phone)
  localStorage.clear()
  for (const [key, value] of Object.entries(page)) localStorage.setItem(key, value)
}

let stopAnswering = () => {}

/** Says yes to all that the app asks from now on, and notes it. */
export function agree(dialogs: typeof DialogStore, log: string[]): void {
  stopAnswering()
  stopAnswering = autorun(() => {
    const { shown } = dialogs
    if (!shown) return
    const { title, rawTitle, body, rawBody } = shown.settings
    log.push(`  asked: ${title ?? rawTitle ?? ''} ${body ?? rawBody ?? ''}`)
    runInAction(() => void dialogs.confirm(shown))
  })
}

/** For a test of random days: each second one is played at servers that know no write keys. */
export function playRandomDays(worker: { readonly platform: RunningPlatform }) {
  afterEach(() => {
    stopAnswering()
    vi.unstubAllEnvs()
    worker.platform.takesWriteKeys = true
  })
  return (seed: number) => {
    const random = seeded(seed)
    /** What happened, for whoever looks into a day that went wrong. */
    const log: string[] = []
    vi.spyOn(console, 'error').mockImplementation(
      (...texts) => void log.push(`    ${texts.join(' ').slice(0, 160)}`),
    )
    vi.spyOn(console, 'warn').mockReturnValue()
    const takesWriteKeys = seed % 2 === 0
    worker.platform.takesWriteKeys = takesWriteKeys
    vi.stubEnv('VITE_LOCAL_IDEMPOTENCY_KEY', takesWriteKeys ? 'yes' : 'no')
    return {
      log,
      random,
      chance: (part: number) => random() < part,
      pick: <Item>(items: readonly Item[]) => items[Math.floor(random() * items.length)]!,
    }
  }
}
