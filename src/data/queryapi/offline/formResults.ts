import { FeatureFlags } from '#/state/flags/featureFlags'
import { AppStore } from '#/state/stores/AppStore'
import { DataStore } from '../stores/DataStore'
import type { EntityId } from '../stores/entityTypes'
import { PagedStore } from '../stores/PagedStore'
import { makeFormattedDate } from '#/util/dates'
import { nextMillisId } from '#/util/ids'
import { unsentRecords } from './lists/keepUnsent'
import { getOfflineList, updateIfThereIsRoom, updateOfflineList } from './lists/updateOfflineList'
import { currentId } from '#/offline/adoptedIds'
import { plainCopy } from '#/offline/plainCopy'
import { recordName } from '#/offline/queue/operationKinds'
import { getForm } from '../reads/forms'
import type { DigitalDocket, FormResult } from '../records'
import { withKnownPlaces } from '#/data/files/resultAttachments'
import type { DigitalDocketCreate, FormResultPayload } from '../writes/payloads'
import type { EditedFormResult } from './formDrafts'

const now = () => makeFormattedDate().as('apiPost')
const me = () => ({ id: Number(AppStore.user?.user_id), full_name: AppStore.user?.fullName ?? '' })
/** What lies in a list may still go by its former id. */
const sameId = (...ids: [unknown, unknown]) => {
  const [one, other] = ids.map((id) => currentId(String(id)))
  return one === other
}

/** A form result as the server would give it back, but for the versions before it: only the stored one knows them. */
export async function makeOfflineFormResult(payload: FormResultPayload): Promise<FormResult> {
  const { id, form, allocation, order_resource_date_id, created_by, created_time, ...rest } = payload
  const by = me()
  const record = {
    ...rest,
    result_data: withKnownPlaces(form.id, payload.result_data),
    id: Number(id ?? nextMillisId()),
    form: DataStore.forms.get(form.id) ?? (await getForm(form.id)) ?? form,
    order_resource_date_id,
    allocation: allocation ? { id: order_resource_date_id, date: allocation.date } : undefined,
    status: { id: 1, name: 'completed', fontColor: '#555555' },
    assigned_to_user: null,
    created_by: created_by ?? by,
    created_time: created_time ?? now(),
    modified_by: by,
    modified_time: now(),
    submitted_time: now(),
  }
  return record as unknown as FormResult
}

/** A digital docket as the server would give it back. */
export function makeOfflineDigitalDocket(
  { docket_template, ...payload }: DigitalDocketCreate,
  savedId?: EntityId | null,
): DigitalDocket {
  const by = me()
  const record = {
    ...payload,
    id: Number(savedId) || nextMillisId(),
    docket_template: DataStore.digitalDocketTemplates.get(docket_template.id) ?? docket_template,
    result_data: plainCopy(payload.result_data),
    created_by: by,
    created_time: now(),
    modified_by: by,
    modified_time: now(),
  }
  return record as unknown as DigitalDocket
}

const asFirstVersion = (result: FormResult): FormResult => ({
  ...result,
  past_versions: result.past_versions ?? [],
})

export async function addOfflineFormResult(payload: FormResultPayload): Promise<FormResult> {
  let record = asFirstVersion(await makeOfflineFormResult(payload))
  await updateOfflineList('formResults', (results) => {
    // The server may have given it an id while this write waited for its turn.
    record = { ...record, id: Number(currentId(record.id)) }
    return [record, ...results.filter((result) => !sameId(result.id, record.id))]
  })
  return record
}

/** Keeps a new result in the lists that are shown without a connection. The caller queues it. */
export async function createFormResultOffline(payload: FormResultPayload): Promise<{ id: number }> {
  const record = await addOfflineFormResult(payload)
  const { order_resource_date_id } = payload
  if (order_resource_date_id && !FeatureFlags.appEnableDailyLog.isEnabled())
    await updateIfThereIsRoom('allocations', (allocations) => {
      const allocation = allocations.find(({ id }) => sameId(id, order_resource_date_id))
      if (!allocation) return allocations
      const my_form_results = [
        ...(allocation.my_form_results ?? []).filter((result) => !sameId(result.id, record.id)),
        record,
      ] as typeof allocation.my_form_results
      DataStore.allocations.updateItem(allocation.id, { my_form_results })
      return [...allocations.filter((other) => other !== allocation), { ...allocation, my_form_results }]
    })
  PagedStore.formResults.clearPagedKeys()
  return { id: record.id }
}

/** The forms that were filled in for an allocation, and of which the server has no result yet. */
export async function unsentFormsOf(allocationId: EntityId): Promise<Set<number>> {
  const unsent = unsentRecords()
  const results = unsent.size > 0 ? await getOfflineList('formResults') : null
  const its = results?.filter(
    ({ id, order_resource_date_id, in_progress }) =>
      !in_progress && unsent.has(recordName('form', id)) && sameId(order_resource_date_id, allocationId),
  )
  return new Set(its?.map(({ form }) => form.id))
}

/** Lays an edit over the stored result; one that the device did not have is added. */
export async function updateOfflineFormResult(payload: EditedFormResult): Promise<{ id: number }> {
  // The copy lacks what the edit does not name: that stays.
  const record = plainCopy(await makeOfflineFormResult(payload))
  // What the server has is what it had before the first of the changes that wait.
  const isUnsent = unsentRecords().has(recordName('form', record.id))
  const knownOf = (result: object) => ('known' in result ? result.known : undefined)
  await updateOfflineList('formResults', (results) =>
    results.some(({ id }) => sameId(id, record.id))
      ? results.map((result) =>
          sameId(result.id, record.id)
            ? { ...result, ...record, known: isUnsent ? knownOf(result) : payload.known }
            : result,
        )
      : [asFirstVersion(record), ...results],
  )
  DataStore.formResults.updateItem(record.id, record)
  return { id: record.id }
}
