import { AppStore } from '#/state/stores/AppStore'
import { loadWhenIdle } from '#/util/loadWhenIdle'
import { LanguageStore } from '#/foundation/language/LanguageStore'
import { connectOffline } from '#/offline/host'
import { operationKinds, registerUploaders, type Uploader } from '#/offline/queue/operationKinds'
import type { OfflineAction } from '#/offline/queue/queuedChange'
import { connectQueue } from '#/offline/queue/queueHost'
import { prefetchOfflineData } from '../../dashboard/client'

const loadUploaders = () => import('./uploaders')
const loadRefresh = () => import('./refreshOfflineCaches')
const loadLanguages = () => import('../getLanguageBundle')

/**
 * Gives the queue and the offline mode their way to the command and query APIs; once, before the app starts. The code
 * comes when it is needed, or before the connection goes.
 */
export function connectOlderApis(): void {
  const upload =
    (action: OfflineAction): Uploader =>
    async (operation) =>
      (await loadUploaders()).uploaders[action](operation)
  const actions = Object.keys(operationKinds) as OfflineAction[]
  registerUploaders(Object.fromEntries(actions.map((action) => [action, upload(action)])))
  connectQueue({ prepareForOnline: refreshOfflineCachesIfStale })
  connectOffline({ refreshOfflineCaches: refreshBothApis })
  LanguageStore.downloadWith(
    async (language, isQuiet) =>
      !!AppStore.token && (await loadLanguages()).getLanguageBundle({ language, isQuiet }),
  )
  for (const load of [loadUploaders, loadRefresh]) loadWhenIdle(load)
}

/** The older screens' lists, and the days of the newer ones. */
async function refreshBothApis(): Promise<void> {
  const { refreshOfflineCaches } = await loadRefresh()
  await Promise.all([refreshOfflineCaches(), prefetchOfflineData()])
}

export const refreshOfflineCachesIfStale = async (): Promise<void> =>
  (await loadRefresh()).refreshOfflineCachesIfStale()
