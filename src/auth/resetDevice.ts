/*
 * Wipes the device in two halves around a reload: resetDevice leaves a mark in the browser's
 * storage, and finishReset does its clearing only when it finds that mark.
 */
import { browserLocalStorage } from '#/offline/browserLocalStorage'
import { progressStores } from '#/offline/progressStores'
import { keysOf, leftBy, parseStored } from '#/offline/storageKeys'
import { storageService } from '#/offline/storageService'
import { RouteStore } from '#/state/navigation/RouteStore'

const REQUESTED = 'reset_requested'

/** Empties the device at the next start, when nothing else writes yet, and starts anew. */
export function resetDevice(): void {
  RouteStore.popToRoot('/')
  // Written before the reload, since nothing in memory outlives it.
  browserLocalStorage.setItem(REQUESTED, '1')
  location.reload()
}

export async function finishReset(): Promise<void> {
  if (!parseStored(REQUESTED, browserLocalStorage.getItem(REQUESTED))) return
  // The keys listed in leftBy.reset outlive the wipe.
  await storageService.clearAllExcept(keysOf(...leftBy.reset))
  await storageService.initialise()
  for (const store of progressStores) await store.clear()
}
