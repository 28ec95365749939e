import { currentId } from '#/offline/adoptedIds'
import { FormProgressStore } from '#/offline/progressStores'
import { makeFormattedDate } from '#/util/dates'
import { nextMillisId } from '#/util/ids'
import { getForm } from '../reads/forms'
import type { EntityId } from '../stores/entityTypes'
import type { FormResultPayload } from '../writes/payloads'
import type { Said } from './formEdits'

/** A form result while it is filled in; one that the server doesn't know has an id of the device's from the start. */
export interface EditedFormResult extends FormResultPayload {
  id: EntityId
  /** Names this state of the answers as long as the server does not have it. */
  unsent?: number
  /** What the server had when this was begun; nothing where it had none. */
  known?: Said
}

export const draftOf = (id: EntityId): EditedFormResult | undefined =>
  FormProgressStore.get(String(id))?.item as EditedFormResult | undefined

/** When the user began it. */
export const createdTimeOf = (id: EntityId): string =>
  FormProgressStore.get(String(id))?.createdTime ?? makeFormattedDate().as('apiPost')

const numberOrNull = (id: EntityId | null | undefined) => (id ? Number(id) : null)

async function keep(formResult: EditedFormResult): Promise<void> {
  const id = currentId(formResult.id)
  const { form, order_id, order_resource_date_id } = formResult
  await FormProgressStore.update(id, {
    createdTime: formResult.created_time ?? createdTimeOf(id),
    id: form.id,
    title: form.title ?? (await getForm(form.id))?.title ?? '',
    // What the server reads back does not name it.
    orderId: numberOrNull(order_id ?? FormProgressStore.get(String(id))?.orderId),
    allocationId: numberOrNull(order_resource_date_id),
    item: { ...formResult, id },
  })
}

/** Keeps what the server does not have yet, under the result's id. Gives the name of this state when it lies on the device. */
export async function saveFormDraft(formResult: EditedFormResult): Promise<number> {
  const unsent = nextMillisId()
  await keep({ ...formResult, unsent })
  return unsent
}

/** The server has that state of the draft now; what was answered meanwhile is still to come. */
export async function noteDraftAsSent(id: EntityId, unsent: number | undefined): Promise<void> {
  const draft = draftOf(id)
  if (draft?.unsent && draft.unsent === unsent) await keep({ ...draft, unsent: undefined })
}
