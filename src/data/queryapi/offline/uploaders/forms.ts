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

async function sendVersion(
  payload: FormResultPayload,
  id: number | string,
  modifiedTime: string | null | undefined,
  operation: QueuedOperation,
): Promise<void> {
  const input = { ...toNewVersion({ ...payload, id }), modified_time: utcTime(modifiedTime) }
  taken(await sendFormResultVersion(input, sendingOf(operation)))
}

const sendResult =
  (in_progress: boolean): Uploader =>
  async (operation) => {
    const record = await recordOf('formResults', operation)
    const payload = { ...(await buildFormResultPayload(record, operation)), in_progress }
    if (isServerId(record.id)) {
      const { known } = record as unknown as EditedFormResult
      const said = await overNewest(payload, record.id, known)
      await sendVersion(said, record.id, record.modified_time, operation)
      taken(await changeFormResult({ ...said, id: record.id }))
      track('Edit', 'inProgress')
    } else {
      const unsent = draftOf(operation.entityId)?.unsent
      const { data } = taken(await sendNewFormResult(payload, sendingOf(operation)))
      track('New', 'inProgress')
      await adoptServerId(operation, { kind: 'form', oldId: operation.entityId, newId: data.id })
      await noteDraftAsSent(data.id, unsent)
    }
    if (!in_progress) track('Submit')
    await deleteSyncedFormAttachments({ formResult: record })
  }

export const syncFormCreate = sendResult(true)
export const syncFormSubmit = sendResult(false)

export const syncFormUpdate: Uploader = async (operation) => {
  const record = await recordOf('formResults', operation)
  const payload = await buildFormResultPayload(record, operation)
  const { known } = record as unknown as EditedFormResult
  const said = await overNewest(payload, record.id, known)
  await sendVersion(said, record.id, record.modified_time, operation)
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
    await sendVersion(await overNewest(payload, id, known), id, draft.updatedTime, operation)
    await noteDraftAsSent(id, unsent)
  } else {
    const times = { created_time: utcMoment(draft.createdTime), modified_time: utcMoment(draft.updatedTime) }
    const { data } = taken(await sendNewFormResult({ ...payload, ...times }, sendingOf(operation)))
    await adoptServerId(operation, { kind: 'form', oldId: operation.entityId, newId: data.id })
    await noteDraftAsSent(data.id, unsent)
  }
  track('Edit', 'inProgress')
}
