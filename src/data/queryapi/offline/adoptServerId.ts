import { RouteStore } from '#/state/navigation/RouteStore'
import { DataStore } from '../stores/DataStore'
import { PagedStore } from '../stores/PagedStore'
import { updateIfThereIsRoom } from './lists/updateOfflineList'
import { currentId, noteAdoptedId } from '#/offline/adoptedIds'
import { isServerId } from '#/offline/isServerId'
import { FormProgressStore } from '#/offline/progressStores'
import { queuedChanges } from '#/offline/queue/lookups'
import { contextOf } from '#/offline/queue/running'
import type { QueuedOperation } from '#/offline/queue/queuedChange'
import { rekeyOfflineActions } from '#/offline/queue/queueOfflineAction'
import { recordFamilies } from '#/offline/queue/recordFamilies'
import { inThisSession } from '#/state/session'
import { formResultMirror } from '../../formResultMirror'
import { tries } from '#/data/writing/tries'
import { adoptionOf, noteAdoption, type Adoption } from './adoptions'

/** The value with the new id wherever the old one stood as an `id`; the same value when it stood nowhere. */
function withNewId<Value>(value: Value, oldId: string, newId: number): Value {
  if (typeof value !== 'object' || value === null) return value
  let isChanged = false
  const entries = Object.entries(value).map(([name, part]) => {
    const next = name === 'id' && String(part) === oldId ? newId : withNewId(part, oldId, newId)
    isChanged ||= next !== part
    return [name, next]
  })
  if (!isChanged) return value
  return (Array.isArray(value) ? entries.map(([, part]) => part) : Object.fromEntries(entries)) as Value
}

/** A record that was made on the device has its id from the server: every copy of it and all that names it takes it. */
export async function adoptServerId(operation: QueuedOperation, adoption: Adoption): Promise<void> {
  if (String(adoption.newId) === adoption.oldId) return
  // An app that is closed halfway goes on from here at its next start.
  await noteAdoption(operation, adoption)
  await adopt(adoption)
}

export async function adopt({ kind, oldId, newId }: Adoption): Promise<void> {
  noteAdoptedId(oldId, newId)
  const { list } = recordFamilies[kind]
  for (const name of new Set([list, 'timesheets', 'allocations', 'allocationsMyTeam'] as const))
    await updateIfThereIsRoom(name, (rows) => rows.map((row) => withNewId(row, oldId, newId)))
  const record = DataStore[list].get(oldId)
  if (record) PagedStore[list].replaceItem(oldId, { ...record, id: newId } as never)
  DataStore.allocations.changeEach((allocation) => withNewId(allocation, oldId, newId))
  DataStore.allocationsMyTeam.changeEach((crew) => withNewId(crew, oldId, newId))
  // Ahead of the draft: a page that is loaded anew in between finds it by either id.
  RouteStore.changeId(oldId, String(newId))
  if (kind === 'form') {
    await moveDraft(oldId, newId)
    await formResultMirror.setCachedFormResultDbId(oldId, newId)
  }
  // Edits made meanwhile are about the same record.
  rekeyOfflineActions(kind, oldId, newId)
}

/** For the start: what waits for a record must be found by the id that the device shows it under. */
export async function finishAdoptions(): Promise<void> {
  const here = inThisSession()
  for (const change of queuedChanges().operationServices) {
    const operation = contextOf(change)
    const adoption = await here(adoptionOf(operation))
    if (adoption?.oldId === operation.entityId) await here(adopt(adoption))
  }
}

/** The id by which a form goes on that another tab may have brought to the server. */
export async function followAdoption(id: string): Promise<string> {
  const record = isServerId(id) ? undefined : await tries.recordOf('formResult', id)
  if (record && currentId(id) === id) await adopt({ kind: 'form', oldId: id, newId: Number(record) })
  return currentId(id)
}

/** The new place is taken before the old one is given up. A device without room has it in memory all the same. */
async function moveDraft(oldId: string, newId: number): Promise<void> {
  const draft = FormProgressStore.get(oldId)
  if (!draft) return
  const ifThereIsRoom = (writing: Promise<unknown>) =>
    writing.catch((error: unknown) => console.error('[gt]: Unable to move a draft on the device:', error))
  // What was written since has gone by the new id at once.
  if (!FormProgressStore.get(String(newId)))
    await ifThereIsRoom(
      FormProgressStore.update(String(newId), { ...draft, item: { ...draft.item, id: newId } }),
    )
  await ifThereIsRoom(FormProgressStore.remove(oldId, String(newId)))
}
