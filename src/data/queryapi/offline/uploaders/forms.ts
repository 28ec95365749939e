import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { isServerId } from '#/offline/isServerId'
import type { Uploader } from '#/offline/queue/operationKinds'
import type { QueuedOperation } from '#/offline/queue/queuedChange'
import { FormProgressStore } from '#/offline/progressStores'
import type { FormResult } from '../../records'
import {
  changeFormResult,
  sendFormResultVersion,
  sendNewFormResult,
  toNewVersion,
} from '../../writes/formResults'
import type { FormResultPayload } from '../../writes/payloads'
import { deleteSyncedFormAttachments, withStoredPaths, type StoredPaths } from '../../../resultAttachments'
import { adoptServerId } from '../adoptServerId'
import { draftOf, noteDraftAsSent, type EditedFormResult } from '../formDrafts'
import { overNewest } from '../formEdits'
import { taken } from '../outcome'
import { noteIn, recordOf, sendingOf, utcMoment, utcTime, withStoredFiles } from './common'

const track = (label: 'New' | 'Edit' | 'Submit', status?: string) =>
  LegacyAnalytics.track('Forms', label, 'Sync', status ? { status } : undefined)

/** A stored result as the server takes it. */
async function buildFormResultPayload(
  record: FormResult,
  operation: QueuedOperation,
): Promise<FormResultPayload> {
  const result = record as unknown as FormResultPayload & FormResult
  return {
    asset: result.asset,
    client: result.client,
    form: result.form,
    project: result.project,
    supplier: result.supplier,
    worker: result.worker,
    order_resource_date_id: result.order_resource_date_id,
    result_data: await withStoredFiles(result.result_data, noteIn('formResults', operation), result.form.id),
    submit_location: result.submit_location,
    created_time: utcMoment(result.created_time),
    modified_time: utcMoment(result.modified_time),
    email: result.email,
  }
}

type Edit = Pick<EditedFormResult, 'id' | 'known' | 'modified_time'>

/** A new version of a result that the server has, with what others have written since. Gives what went out. */
async function sendEdit(
  payload: FormResultPayload,
  { id, known, modified_time }: Edit,
  operation: QueuedOperation,
): Promise<FormResultPayload> {
  const said = await overNewest(payload, id, known)
  const input = { ...toNewVersion({ ...said, id }), modified_time: utcTime(modified_time) }
  taken(await sendFormResultVersion(input, sendingOf(operation)))
  return said
}

/** `unsent`: the state of its draft that this is. */
async function sendNew(
  payload: FormResultPayload,
  unsent: number | undefined,
  operation: QueuedOperation,
): Promise<void> {
  const { data } = taken(await sendNewFormResult(payload, sendingOf(operation)))
  await adoptServerId(operation, { kind: 'form', oldId: operation.entityId, newId: data.id })
  await noteDraftAsSent(data.id, unsent)
}

const sendResult =
  (in_progress: boolean): Uploader =>
  async (operation) => {
    const record = await recordOf('formResults', operation)
    const payload = { ...(await buildFormResultPayload(record, operation)), in_progress }
    const isKnown = isServerId(record.id)
    if (isKnown) {
      const said = await sendEdit(payload, record as unknown as Edit, operation)
      taken(await changeFormResult({ ...said, id: record.id }))
    } else await sendNew(payload, draftOf(operation.entityId)?.unsent, operation)
    track(isKnown ? 'Edit' : 'New', 'inProgress')
    if (!in_progress) track('Submit')
    await deleteSyncedFormAttachments({ formResult: record })
  }

export const syncFormCreate = sendResult(true)
export const syncFormSubmit = sendResult(false)

export const syncFormUpdate: Uploader = async (operation) => {
  const record = await recordOf('formResults', operation)
  await sendEdit(await buildFormResultPayload(record, operation), record as unknown as Edit, operation)
  track('Edit', 'submitted')
  await deleteSyncedFormAttachments({ formResult: record })
}

const noteInDraft = (savedId: string) => async (stored: StoredPaths) => {
  const draft = FormProgressStore.get(savedId)
  if (!draft) return
  const item = draft.item as FormResultPayload
  const result_data = withStoredPaths(item.result_data, stored)
  await FormProgressStore.update(savedId, { ...draft, item: { ...draft.item, result_data } as object })
}

export const syncInProgressFormUpdate: Uploader = async (operation) => {
  const draft = FormProgressStore.get(operation.entityId)
  // It was submitted since: that change waits behind this one, and brings what is missing.
  if (!draft) return syncFormCreate(operation)
  const { id = operation.entityId, unsent, known, ...item } = draft.item as EditedFormResult
  const payload: FormResultPayload = {
    ...item,
    form: { id: item.form.id },
    result_data: await withStoredFiles(item.result_data, noteInDraft(operation.entityId), item.form.id),
    in_progress: true,
  }
  if (isServerId(id)) {
    await sendEdit(payload, { id, known, modified_time: draft.updatedTime }, operation)
    await noteDraftAsSent(id, unsent)
  } else {
    const times = { created_time: utcMoment(draft.createdTime), modified_time: utcMoment(draft.updatedTime) }
    await sendNew({ ...payload, ...times }, unsent, operation)
  }
  track('Edit', 'inProgress')
}
