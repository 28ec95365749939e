import type { OperationFamily } from '#/offline/queue/operationKinds'
import type { QueuedOperation } from '#/offline/queue/queuedChange'
import { storageService } from '#/offline/storageService'

/** A record that was made on the device, and the id that it has from the server. */
export interface Adoption {
  kind: Exclude<OperationFamily, 'allocation'>
  oldId: string
  newId: number
}

/** A change that is not through by then never will be. Its id is the time at which it was made. */
const KEPT_MS = 30 * 24 * 3_600_000

/** What the server has said to this change already, in this run or in one that was cut short. */
export const adoptionOf = async ({ queueId }: QueuedOperation): Promise<Adoption | undefined> =>
  (await storageService.getOfflineData('adoptions'))?.[queueId]

/** Done when it lies on the device. */
export const noteAdoption = ({ queueId }: QueuedOperation, adoption: Adoption): Promise<void> =>
  storageService.changeItem('offline.data.new.adoptions', (stored) => {
    const recent = Object.entries(Object(stored)).filter(([id]) => Number(id) > Date.now() - KEPT_MS)
    return { ...Object.fromEntries(recent), [queueId]: adoption }
  })
