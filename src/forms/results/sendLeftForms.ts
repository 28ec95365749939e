import { when } from 'mobx'
import { draftOf } from '#/data/queryapi/offline/formDrafts'
import { FormProgressStore } from '#/offline/progressStores'
import { findFormOperationService, queuedChanges } from '#/offline/queue/lookups'
import { RouteStore } from '#/state/navigation/RouteStore'
import { inThisSession } from '#/state/session'

/** The one that is open sees to itself. */
const isOpen = (savedId: string) => !!RouteStore.getCurrentPath()?.split('/').includes(savedId)

/**
 * Answers whose worker logged out, or whose app ended, before the server had them: they join what waits to be sent. What was
 * submitted stays submitted.
 */
export async function sendLeftForms(): Promise<void> {
  const here = inThisSession()
  await here(when(() => FormProgressStore.isReady))
  for (const { savedId } of FormProgressStore.findAll()) {
    const isLeft = () =>
      !!draftOf(savedId)?.unsent && !isOpen(savedId) && !findFormOperationService(queuedChanges(), savedId)
    if (!isLeft()) continue
    // Few starts find any.
    const { sendLeftForm } = await here(import('./sendLeftForm'))
    // Its worker may have gone on with it meanwhile.
    if (isLeft()) await here(sendLeftForm(draftOf(savedId)!))
  }
}
