import { when } from 'mobx'
import type { EditedFormResult } from '#/data/queryapi/offline/formDrafts'
import { OfflineStore } from '#/offline/OfflineStore'
import { FormProgressStore } from '#/offline/progressStores'
import { findFormOperationService, queuedChanges } from '#/offline/queue/lookups'
import { RouteStore } from '#/state/navigation/RouteStore'
import { inThisSession } from '#/state/session'

/** The one that is open sees to itself. */
const isOpen = (savedId: string) => !!RouteStore.getCurrentPath()?.split('/').includes(savedId)

/** A draft that nobody is bringing to the server. */
function findLeft(savedId: string): EditedFormResult | undefined {
  const draft = FormProgressStore.get(savedId)?.item as EditedFormResult | undefined
  const isLeft = draft?.unsent && !isOpen(savedId) && !findFormOperationService(queuedChanges(), savedId)
  return isLeft ? draft : undefined
}

/**
 * Answers whose worker logged out, or whose app ended, before the server had them: they join what waits to be sent. What was
 * submitted stays submitted.
 */
export async function sendLeftForms(): Promise<void> {
  const here = inThisSession()
  await here(when(() => FormProgressStore.isReady))
  await here(Promise.resolve(OfflineStore.offlineService?.written()))
  // Few starts find any.
  if (queuedChanges().operationServices.length > 0) {
    const { finishAdoptions } = await here(import('#/data/queryapi/offline/adoptServerId'))
    await here(finishAdoptions())
  }
  for (const { savedId } of FormProgressStore.findAll()) {
    if (!findLeft(savedId)) continue
    const { sendLeftForm } = await here(import('./sendLeftForm'))
    // Its worker may have gone on with it meanwhile.
    const draft = findLeft(savedId)
    if (draft) await here(sendLeftForm(draft))
  }
}
