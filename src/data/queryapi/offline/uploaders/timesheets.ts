import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { updateOfflineList } from '../lists/updateOfflineList'
import { isServerId } from '#/offline/isServerId'
import { operationsOf } from '#/offline/queue/lookups'
import { recordName } from '#/offline/queue/operationKinds'
import type { Uploader } from '#/offline/queue/queueHost'
import { NoAnswer, Refused } from '#/offline/queue/outcome'
import type { QueuedOperation } from '#/offline/queue/queuedChange'
import { contextOf } from '#/offline/queue/running'
import { t } from '#/foundation/texts/translator'
import { isMe } from '#/state/isMe'
import { hoursOf, tellOtherWork } from '../../otherWork'
import { getTimesheet } from '../../reads'
import { whyClosed } from '../../whyClosed'
import { arrivedFrom, putTimesheets, sendTimesheets, writtenHere } from '../../writes/timesheets'
import type { TimesheetPayload } from '../../writes/payloads'
import { adoptServerId } from '../adoptServerId'
import { taken } from '../outcome'
import { contestedIn, digitalDocketOf, type OfflineTimesheet, toSend } from '../timesheetFields'
import { recordOf, sendingOf } from './common'

export const syncTimesheetCreate: Uploader = async (operation) => {
  LegacyAnalytics.track('Timesheet', 'New', 'Sync')
  const record = await recordOf('timesheets', operation)
  await checkOtherWork(record, operation)
  const [created] = taken(await sendTimesheets([toSend(record)], sendingOf(operation)))
  if (!created) return
  await adoptServerId(operation, { kind: 'timesheet', oldId: operation.entityId, newId: created.id })
  if (record.changes) await forgetChanges({ ...record, id: created.id }, operation)
}

export const syncTimesheetUpdate: Uploader = async (operation) => {
  LegacyAnalytics.track('Timesheet', 'Edit', 'Sync')
  const record = await recordOf('timesheets', operation)
  if (!isServerId(record.id))
    throw new NoAnswer('The check-out that makes this timesheet has not arrived yet')
  // Earlier versions of the app did not note what was changed.
  const changes = record.changes ?? toSend(record)
  await checkOthers(record, changes)
  // By now it may have another id.
  const docket = changes.digital_docket && { digital_docket: digitalDocketOf(record) }
  const timesheets = [{ ...changes, ...docket, id: record.id }]
  // Sent again by the queue alone, which looks first what others have written.
  taken(await putTimesheets({ timesheets, reportError: false }))
  await forgetChanges(record, operation)
}

/**
 * What tells of a worker's hours already could not be seen without a connection: whoever has written them decides now. Beside
 * their own that they had seen, or have written here, they have meant another one.
 */
async function checkOtherWork(record: OfflineTimesheet, { entityId }: QueuedOperation): Promise<void> {
  const readKnown = async () => [
    ...(await arrivedFrom(entityId, true)),
    ...(isMe(record.user) ? [...(record.seen ?? []), ...(await writtenHere(entityId))] : []),
  ]
  const told = await tellOtherWork(hoursOf([record]), readKnown)
  if (told) throw new Refused([told])
}

/** What others have written meanwhile is not taken back: the worker decides once they see it. */
async function checkOthers(record: OfflineTimesheet, changes: Partial<TimesheetPayload>): Promise<void> {
  const there = await getTimesheet.anew(record.id, !isMe(record.user))
  if (!there) return
  // The answer to a signature may have been lost.
  const isOwnSignature = !!changes.signature && changes.signature.name === there.signature_name
  const reason = !isOwnSignature && !record.before?.signature && whyClosed(there)
  if (reason) throw new Refused([reason])
  const contested = contestedIn(there, record)
  if (contested.length > 0) throw new Refused([t('timesheet.contested', contested.join(', '))])
}

/** Unless the worker has changed more: then the server may not have it all. */
async function forgetChanges({ id, changes }: OfflineTimesheet, { queueId }: QueuedOperation): Promise<void> {
  const isAnother = (other: QueuedOperation) =>
    other.action === 'timesheetUpdate' && other.queueId !== queueId
  const ofIt = operationsOf(recordName('timesheet', id))
  if (ofIt.some((change) => isAnother(contextOf(change)))) return
  const isSent = (record: OfflineTimesheet) =>
    record.id === id && JSON.stringify(record.changes) === JSON.stringify(changes)
  await updateOfflineList('timesheets', (records) =>
    records.map((record) =>
      isSent(record) ? { ...record, changes: { id }, before: undefined, sent: undefined } : record,
    ),
  )
}
