import { sessionVar } from '#/util/sessionVar'
import { queuedChanges } from '#/offline/queue/lookups'
import type { OperationFamily } from '#/offline/queue/operationKinds'
import type { QueuedOperation } from '#/offline/queue/queuedChange'
import { storageService } from '#/offline/storageService'

/** A record that was made on the device, and the id that it has from the server. */
export interface Adoption {
  kind: Exclude<OperationFamily, 'allocation'>
  oldId: string
  newId: number
}

/** By the id of the change that brought the record to the server. */
type Adoptions = Record<string, Adoption>

/** Of the changes of earlier runs that are still in the queue, and of all of this run. */
async function load(): Promise<Adoptions> {
  const stored = await storageService.getOfflineData('adoptions')
  const waiting = queuedChanges().operationServices.map((change) => change.getSnapshot().context.queueId)
  return Object.fromEntries(Object.entries(stored ?? {}).filter(([queueId]) => waiting.includes(queueId)))
}
/** Read at the first use. */
const adoptions = sessionVar<{ all?: Promise<Adoptions> }>(() => ({}))
const all = () => (adoptions().all ??= load())

/** What the server has said to this change already, in this run or in one that was cut short. */
export const adoptionOf = async ({ queueId }: QueuedOperation): Promise<Adoption | undefined> =>
  (await all())[queueId]

/** Done when it lies on the device. */
export async function noteAdoption({ queueId }: QueuedOperation, adoption: Adoption): Promise<void> {
  const noted = await all()
  noted[queueId] = adoption
  await storageService.setOfflineData('adoptions', noted)
}
