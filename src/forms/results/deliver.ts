import { NOT_SENT } from '#/data/clients/ApiResult'
import type { QueryResult } from '#/data/clients/GraphQLBatchClient'
import { reportApiError } from '#/data/clients/reportApiError'
import { adopt } from '#/data/queryapi/offline/adoptServerId'
import {
  createdTimeOf,
  noteDraftAsSent,
  saveFormDraft,
  type EditedFormResult,
} from '#/data/queryapi/offline/formDrafts'
import { createFormResultOffline } from '#/data/queryapi/offline/formResults'
import { isUnanswered } from '#/data/queryapi/offline/outcome'
import {
  addFormResultVersion,
  createFormResult,
  formTitle,
  updateFormResult,
  type SendOptions,
} from '#/data/queryapi/writes/formResults'
import type { StoredPaths } from '#/data/resultAttachments'
import { currentId } from '#/offline/adoptedIds'
import { isServerId } from '#/offline/isServerId'
import { OfflineStore } from '#/offline/OfflineStore'
import { findFormOperationService, queuedChanges } from '#/offline/queue/lookups'
import type { OfflineAction } from '#/offline/queue/queuedChange'
import { markAsFixed, queueOfflineAction } from '#/offline/queue/queueOfflineAction'
import { inThisSession } from '#/state/session'
import { errorText } from '#/util/errorText'

export interface DeliveryOptions {
  /** Of the failed change that this result repairs. */
  failedQueueId?: string
  /** The places of files that were uploaded before. */
  stored?: StoredPaths
  /** No dialog tells of a refusal. */
  isQuiet?: boolean
  /** The user doesn't wait for the server. */
  isLeaving?: boolean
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
}

type Action = Extract<OfflineAction, 'inProgressFormUpdate' | 'formSubmit'>

/** What waits in the queue goes out in its turn: a result sent beside it could be overtaken by its older answers. */
function isQueued(id: string, failedQueueId?: string): boolean {
  const change = findFormOperationService(queuedChanges(), id)
  return !!change && change.getSnapshot().context.queueId !== failedQueueId
}

/**
 * Brings a result to the server: at once, or through the queue when there is no connection or no answer. Before anything
 * else it lies on the device, so that no end of the app takes an answer with it.
 */
export async function deliver(
  edited: EditedFormResult,
  action: Action,
  options: DeliveryOptions & { asVersion?: boolean } = {},
): Promise<Outcome> {
  const here = inThisSession()
  const id = currentId(edited.id)
  const { unsent: _, ...formResult } = { ...edited, id }
  // By this moment the server's copy is known again.
  formResult.created_time ??= createdTimeOf(id)
  const { failedQueueId, isLeaving, isQuiet } = options
  const goesOut = !OfflineStore.isOffline && !isLeaving && !isQueued(id, failedQueueId)
  const unsent = await here(saveFormDraft(formResult))
  if (goesOut) {
    const { answer, newId } = await here(send(formResult, options))
    if (answer.success) {
      if (failedQueueId) markAsFixed(failedQueueId)
      await here(noteDraftAsSent(newId, unsent))
      return { success: true, id: newId }
    }
    if (!isUnanswered(answer) || answer.status === NOT_SENT) {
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
  await here(enqueue(formResult, action, failedQueueId))
  return { success: true, id: currentId(id), isQueued: true }
}

interface Sending extends SendOptions {
  asVersion?: boolean
}

/** `newId` is the server's, also when only a part was taken. */
async function send(
  { known: _known, ...formResult }: EditedFormResult,
  { asVersion, ...given }: Sending,
): Promise<{ answer: QueryResult<unknown>; newId: string }> {
  const here = inThisSession()
  const options = { ...given, reportError: false }
  const id = String(formResult.id)
  if (isServerId(id)) {
    const write = asVersion ? addFormResultVersion : updateFormResult
    return { answer: await here<QueryResult<unknown>>(write(formResult, options)), newId: id }
  }
  const { id: _, ...fresh } = formResult
  const noteId = (newId: number) => adopt({ kind: 'form', oldId: id, newId })
  const answer = await here(createFormResult(fresh, id, { ...options, adopt: noteId }))
  return { answer, newId: currentId(id) }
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
