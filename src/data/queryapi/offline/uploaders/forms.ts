import { DateTime } from 'luxon'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { currentId } from '#/offline/adoptedIds'
import { isServerId } from '#/offline/isServerId'
import type { Uploader } from '#/offline/queue/queueHost'
import type { QueuedOperation } from '#/offline/queue/queuedChange'
import { FormProgressStore } from '#/offline/progressStores'
import { bringFormResult, updateFormResult, type SendOptions } from '../../writes/formResults'
import { deleteSyncedFormAttachments } from '#/data/files/resultAttachments'
import { adoptServerId } from '../adoptServerId'
import { noteDraftAsSent, noteHandedInAsSent, type EditedFormResult } from '../formDrafts'
import { taken } from '../outcome'
import { recordOf, sendingOf } from './common'

const track = (label: 'New' | 'Edit' | 'Submit', status?: string) =>
  LegacyAnalytics.track('Forms', label, 'Sync', status ? { status } : undefined)

/** Who fills it in may have gone on with the draft since. */
const draftFor = ({ action, entityId }: QueuedOperation) =>
  action === 'formCreate' || action === 'inProgressFormUpdate' ? FormProgressStore.get(entityId) : null

/** As its worker has left it. Of a draft that is gone all has arrived, or waits behind this with its submission. */
async function resultOf(operation: QueuedOperation): Promise<EditedFormResult | undefined> {
  const draft = draftFor(operation)
  if (draft) {
    const item = draft.item as EditedFormResult
    return { ...item, created_time: item.created_time ?? draft.createdTime, modified_time: draft.updatedTime }
  }
  if (operation.action === 'inProgressFormUpdate') return undefined
  return (await recordOf('formResults', operation)) as unknown as EditedFormResult
}

const utcMoment = (time: string | null | undefined) =>
  time ? DateTime.fromISO(time).toUTC().toFormat("yyyy-MM-dd'T'HH:mm:ss.SSSZZ") : undefined

/** What the server takes of a stored result. */
const toPayload = (result: EditedFormResult): EditedFormResult => ({
  id: result.id,
  asset: result.asset,
  client: result.client,
  form: { id: result.form.id },
  project: result.project,
  supplier: result.supplier,
  worker: result.worker,
  order_id: result.order_id,
  order_resource_date_id: result.order_resource_date_id,
  allocation: result.allocation,
  result_data: result.result_data,
  submit_location: result.submit_location,
  created_time: utcMoment(result.created_time),
  modified_time: utcMoment(result.modified_time),
  in_progress: result.in_progress ?? true,
  known: result.known,
})

/** Its worker may hand it in while it is on its way: the submission follows. */
const noteDraftOrHandedIn: typeof noteDraftAsSent = async (id, taken, unsent) => {
  await noteDraftAsSent(id, taken, unsent)
  await noteHandedInAsSent(id, taken)
}

/** Whatever the change was called: what the server lacks of the result goes over what it has. */
const sendResult =
  (label: 'inProgress' | 'submitted'): Uploader =>
  async (operation) => {
    const noteAsSent = draftFor(operation) ? noteDraftOrHandedIn : noteHandedInAsSent
    const result = await resultOf(operation)
    if (!result) return
    const payload = toPayload(result)
    // That of a correction went out with the submission.
    if (operation.action !== 'formUpdate') payload.email = result.email
    const isKnown = isServerId(result.id)
    const options: SendOptions = {
      asVersion: isKnown,
      reportError: false,
      sending: sendingOf(operation),
      async adopt(newId, had) {
        await adoptServerId(operation, { kind: 'form', oldId: operation.entityId, newId })
        await noteAsSent(newId, { sent: had })
      },
    }
    // A correction brings back nothing that somebody has deleted.
    const send = isKnown && operation.action === 'formUpdate' ? updateFormResult : bringFormResult
    const answer = taken(await send(payload, options))
    await noteAsSent(currentId(result.id), answer, result.unsent)
    track(isKnown ? 'Edit' : 'New', label)
    if (operation.action === 'formSubmit') track('Submit')
    await deleteSyncedFormAttachments({ formResult: result })
  }

export const syncForm = sendResult('inProgress')
export const syncFormUpdate = sendResult('submitted')
