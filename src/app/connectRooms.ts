import { reaction } from 'mobx'
import { allocationMutations } from '#/allocations/answerMutations'
import { provideFilterForm } from '#/components/classic/filterForm'
import { onceLoaded } from '#/components/onceLoaded'
import { makeRoomInCache } from '#/data/dashboard/cachePersistence'
import { rememberServerVersions } from '#/data/dashboard/cache/serverVersions'
import { prefetchOfflineData } from '#/data/dashboard/client'
import { graphOperations } from '#/data/dashboard/graphOperations'
import { registerMutationServices } from '#/data/dashboard/mutationServices'
import { showRestoredChanges } from '#/data/dashboard/showChanges'
import { connectFormResultMirror } from '#/data/formResultMirror'
import { LanguageStore } from '#/foundation/language/LanguageStore'
import { connectOffline } from '#/offline/host'
import { OfflineStore } from '#/offline/OfflineStore'
import { connectQueue } from '#/offline/queue/queueHost'
import { sendOfflineEvents } from '#/state/analytics/AnalyticsFront'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { AppStore } from '#/state/stores/AppStore'
import { toServerVersion } from '#/timesheets/merging/mergeTimesheets'
import { timesheetMutations } from '#/timesheets/sending/mutations'
import { loadWhenIdle } from '#/util/loadWhenIdle'
import { discardLocalCopies, loadGivenUpRecords, openDeadLetter } from './sync/failedRecords'
import { sendHandedOverDrafts, showWhatsNew, tellNotKept } from './storageNews'

const loadUploaders = () => import('#/data/queryapi/offline/uploaders')
const loadLists = () => import('#/data/queryapi/offline/refreshOfflineCaches')
const loadFormCards = () => import('#/forms/mirror/cachedFormResults')

/**
 * Hands each room what it needs from the rooms above it: all of it here, once, before the app starts. What is large comes
 * when it is needed, or before the connection goes.
 */
export function connectRooms(): void {
  connectOffline({
    logError(error, context) {
      // Before the first sign-in there is no log, and the first errors of a start are worth the most.
      if (AppStore.token) AppStore.logError(error, context)
      else console.error(error, context)
    },
    async refreshOfflineCaches() {
      const { refreshOfflineCaches } = await loadLists()
      await Promise.all([refreshOfflineCaches(), prefetchOfflineData()])
    },
    wentOffline: () => LegacyAnalytics.track('Offline', 'Go Offline', 'Offline Mode Detected'),
    notKept: tellNotKept,
    makeRoom: makeRoomInCache,
    showWhatsNew,
  })
  connectQueue({
    owner: () =>
      AppStore.user && { tenantId: String(AppStore.user.tenant_id), userId: Number(AppStore.user.user_id) },
    sessionReady: () => AppStore.sessionReady,
    graph: graphOperations,
    graphRestored: showRestoredChanges,
    upload: async (operation) => (await loadUploaders()).uploaderTable[operation.action](operation),
    reviewOperation: openDeadLetter,
    discardRecord: discardLocalCopies,
    comingOnline: () => void sendOfflineEvents().catch(console.error),
    prepareForOnline: async () => (await loadLists()).refreshOfflineCachesIfStale(),
  })
  registerMutationServices({ ...timesheetMutations, ...allocationMutations })
  rememberServerVersions('Timesheet', toServerVersion)
  connectFormResultMirror({
    updateCachedFormResult: async (...given) => (await loadFormCards()).updateCachedFormResult(...given),
    setCachedFormResultDbId: async (...given) => (await loadFormCards()).setCachedFormResultDbId(...given),
  })
  LanguageStore.downloadWith(async (language, isQuiet) => {
    if (!AppStore.token) return false
    const { getLanguageBundle } = await import('#/data/queryapi/getLanguageBundle')
    return getLanguageBundle({ language, isQuiet })
  })
  provideFilterForm(onceLoaded(async () => (await import('#/forms-engine/FilterForm')).FilterForm))
  for (const load of [loadUploaders, loadLists, loadGivenUpRecords, loadFormCards]) loadWhenIdle(load)
  reaction(
    () => AppStore.sessionReady,
    (isReady) => {
      if (!isReady) return
      OfflineStore.offlineService?.send({ type: 'SESSION_READY' })
      sendHandedOverDrafts().catch((error) => AppStore.logError(error, {}))
    },
  )
}
