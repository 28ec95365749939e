import { NOT_SENT } from '#/data/clients/ApiResult'
import { reportApiError } from '#/data/clients/reportApiError'
import { adopt } from '#/data/queryapi/offline/adoptServerId'
import {
  draftOf,
  isGivenUp,
  noteDraftAsSent,
  saveFormDraft,
  type EditedFormResult,
} from '#/data/queryapi/offline/formDrafts'
import { createFormResultOffline } from '#/data/queryapi/offline/formResults'
import { isUnanswered } from '#/data/queryapi/offline/outcome'
import { bringFormResult, formTitle, type SendOptions } from '#/data/queryapi/writes/formResults'
import { currentId } from '#/offline/adoptedIds'
import { isServerId } from '#/offline/isServerId'
import { OfflineStore } from '#/offline/OfflineStore'
import { findFormOperationService, queuedChanges } from '#/offline/queue/lookups'
import type { OfflineAction } from '#/offline/queue/queuedChange'
import { inUseFromNow } from '#/offline/tabInUse'
import { markAsFixed, queueOfflineAction } from '#/offline/queue/queueOfflineAction'
import { contextOf } from '#/offline/queue/running'
import { inThisSession } from '#/state/session'
import { errorText } from '#/util/errorText'

export interface DeliveryOptions extends Pick<SendOptions, 'stored' | 'asVersion' | 'decide'> {
  /** Of the failed change that this result repairs. */
  failedQueueId?: string
  /** No dialog tells of a refusal. */
  isQuiet?: boolean
  /** The user doesn't wait for the server. */
  isLeaving?: boolean
  /** It lies on the device, and is not yet on its way. */
  onKept?: () => void
}

export interface Outcome {
  /** The server has it, or the queue will bring it there. */
  success: boolean
  /** The server's id as soon as there is one. */
  id: string
  /** It lies on the device and goes out by itself. */
  isQueued?: boolean
  /** Why it was not taken. */
  reason?: string
  /** The server has it as the user doesn't see it: submitted by somebody else, or with answers that they let count. */
  isOld?: boolean
}

type Action = Extract<OfflineAction, 'inProgressFormUpdate' | 'formSubmit'>

/** What waits in the queue goes out in its turn: a result sent beside it could be overtaken by its older answers. */
function isQueued(id: string, failedQueueId?: string): boolean {
  const change = findFormOperationService(queuedChanges(), id)
  return !!change && contextOf(change).queueId !== failedQueueId
}

/**
 * Brings a result to the server: at once, or through the queue when there is no connection or no answer. Before anything
 * else it lies on the device, so that no end of the app takes an answer with it; a device without room hinders nobody who has
 * a connection.
 */
export async function deliver(
  edited: EditedFormResult,
  action: Action,
  options: DeliveryOptions = {},
): Promise<Outcome> {
  const here = inThisSession()
  const isInUse = inUseFromNow()
  const id = currentId(edited.id)
  if (isGivenUp(id)) return { success: true, id }
  const { failedQueueId, isLeaving, isQuiet, onKept } = options
  const goesOut = !OfflineStore.isOffline && !isLeaving && !isQueued(id, failedQueueId)
  const { draft, problem } = await here(saveFormDraft({ ...edited, id }))
  if (!problem) onKept?.()
  if (goesOut) {
    const answer = await here(send(draft, options))
    const newId = currentId(id)
    if (answer.success) {
      const { isSubmitted, areTheirs } = answer.body
      if (failedQueueId) markAsFixed(failedQueueId)
      await here(noteDraftAsSent(newId, answer.body, draft.unsent))
      return { success: true, id: newId, isOld: isSubmitted || areTheirs || undefined }
    }
    if (isGivenUp(newId)) return { success: true, id: newId }
    // The one that goes on with the draft sends it.
    if (!isInUse()) return { success: false, id: newId }
    // The connection may have gone since.
    if (!isUnanswered(answer) || (answer.status === NOT_SENT && !OfflineStore.isOffline)) {
      const reason = errorText(answer.error)
      void reportApiError({
        error: answer.error,
        message: reason,
        showRawError: true,
        showDialog: !isQuiet,
      })
      return { success: false, id: newId, reason }
    }
  }
  if (problem) return { success: false, id: currentId(id), reason: errorText(problem) }
  // The queue may have heard since what the server has.
  const { known } = draftOf(currentId(id)) ?? draft
  await here(enqueue({ ...draft, id: currentId(id), known }, action, failedQueueId))
  return { success: true, id: currentId(id), isQueued: true }
}

function send(draft: EditedFormResult, { stored, asVersion, decide }: DeliveryOptions) {
  const oldId = String(draft.id)
  return bringFormResult(draft, {
    stored,
    asVersion,
    decide,
    reportError: false,
    async adopt(newId, had) {
      await adopt({ kind: 'form', oldId, newId })
      await noteDraftAsSent(newId, { sent: had })
    },
  })
}

async function enqueue(formResult: EditedFormResult, action: Action, failedQueueId?: string): Promise<void> {
  const here = inThisSession()
  const id = currentId(formResult.id)
  const title = formTitle(formResult.form.title)
  // The repair stands for it from now on.
  if (failedQueueId) markAsFixed(failedQueueId)
  const isUnknown = !isServerId(id) && !isQueued(id)
  if (isUnknown || action === 'formSubmit') await here(createFormResultOffline(formResult))
  if (isUnknown) await here(queueOfflineAction({ action: 'formCreate', entityId: id, title }))
  if (!isUnknown || action === 'formSubmit') await here(queueOfflineAction({ action, entityId: id, title }))
}
