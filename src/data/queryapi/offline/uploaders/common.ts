import type { OfflineListName, OfflineRecords } from '../lists/offlineLists'
import { getOfflineList } from '../lists/updateOfflineList'
import { NoAnswer } from '#/offline/queue/outcome'
import type { QueuedOperation } from '#/offline/queue/queuedChange'
import { isOurs } from '#/offline/queue/queueHost'
import type { Sending } from '#/data/writing/sendOnce'

/** How a queued change goes out: its record is the draft of which the server shall have one. */
export function sendingOf(operation: QueuedOperation): Sending {
  const { entityId: draft, queueId: name, isRepeated, sentSince = Number(name) } = operation
  // Its files take their time: the worker may have gone since, and somebody else be signed in.
  if (!isOurs(operation.owner)) throw new NoAnswer('The worker has gone')
  const known = isRepeated ? { name, sentSince } : { name }
  return { draft, ...known, isStored: true, isQuiet: true, exponentialBackOff: true }
}

/** The record as the latest edit has left it. */
export async function recordOf<Name extends OfflineListName>(
  list: Name,
  { entityId }: QueuedOperation,
): Promise<OfflineRecords[Name]> {
  const record = (await getOfflineList(list))?.find(({ id }) => String(id) === entityId)
  if (!record) throw new Error(`${list} on this device has no ${entityId}`)
  return record
}
