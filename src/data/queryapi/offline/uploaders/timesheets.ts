import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { isServerId } from '#/offline/isServerId'
import { updateOfflineList } from '../lists/updateOfflineList'
import { queuedChanges } from '#/offline/queue/lookups'
import type { Uploader } from '#/offline/queue/operationKinds'
import { NoAnswer } from '#/offline/queue/outcome'
import type { QueuedOperation } from '#/offline/queue/queuedChange'
import { stateOf } from '#/offline/queue/running'
import type { PhotoDocket, Reference, Signature, TimesheetPayload } from '../../writes/payloads'
import { postTimesheets, putTimesheets } from '../../writes/timesheets'
import { knownBy, type KnownTimesheet } from '../../writes/unlessArrived'
import { adoptServerId } from '../adoptServerId'
import { taken } from '../outcome'
import { timeOfDay, type OfflinePhotoDocket, type OfflineTimesheet } from '../timesheetRecords'
import { named, recordOf } from './common'

const toReference = ({ id }: Reference): Reference => ({ id })
/** What is absent stays so. */
const reference = (record?: Reference | null) => record && toReference(record)

/** The photo of a paper docket, from its record on the device. */
export function photoDocketOf({ docket }: OfflineTimesheet, filename: string): PhotoDocket | undefined {
  if (!docket) return undefined
  const { comments, docket_date: date, number, image, s3Path } = docket as OfflinePhotoDocket
  return { comments, date, number, ...(s3Path ? { s3Path } : { image: { data: image ?? '', filename } }) }
}

export const signatureOf = ({ signature, signature_name }: OfflineTimesheet): Signature | undefined =>
  signature ? { image: { data: signature, filename: 'signature.png' }, name: signature_name } : undefined

/** A docket that is on its way to the server goes first; one that was refused can't be named. */
export function digitalDocketOf({ digital_dockets: [docket] }: OfflineTimesheet) {
  if (!docket) return undefined
  if (isServerId(docket.id)) return { id: docket.id }
  const isUnderWay = queuedChanges().operationServices.some((change) => {
    const { action, entityId } = change.getSnapshot().context
    return action === 'docketCreate' && entityId === String(docket.id) && stateOf(change) !== 'failed'
  })
  if (isUnderWay) throw new NoAnswer('The docket of this timesheet has not been sent yet')
  return undefined
}

export function buildLegacyTimesheetPayload(record: OfflineTimesheet): TimesheetPayload {
  return {
    activities: record.timesheet_activities.map(({ activity, start_time, end_time }) => ({
      activity: reference(activity) ?? null,
      start_time: timeOfDay(start_time),
      end_time: timeOfDay(end_time),
    })),
    allocation: reference(record.allocation),
    client: reference(record.client),
    order: reference(record.order),
    project: reference(record.project),
    task: reference(record.task),
    allowances: record.allowances.map(toReference),
    assets: record.assets.map(toReference),
    break_time: record.break_time ? Number(record.break_time) : null,
    comments: record.comments,
    docket: photoDocketOf(record, 'docket.png'),
    digital_docket: digitalDocketOf(record),
    email_summary: null,
    location: record.location,
    signature: signatureOf(record),
    submitted_date: record.submitted_date,
    user: { id: record.user!.id },
  }
}

const noteTried = (id: number, tried: KnownTimesheet) =>
  updateOfflineList('timesheets', (records) =>
    records.map((record) => (record.id === id ? { ...record, tried } : record)),
  )

export const syncTimesheetCreate: Uploader = async (operation) => {
  LegacyAnalytics.track('Timesheet', 'New', 'Sync')
  const record = await recordOf('timesheets', operation)
  const payload = buildLegacyTimesheetPayload(record)
  const options = named(operation)
  const isFirst = !options.isRepeated && !options.wasAmongOthers
  if (isFirst) await noteTried(record.id, knownBy(payload))
  // The worker may have changed it since.
  const tried = (!isFirst && record.tried) || payload
  const [created] = taken(await postTimesheets([payload], options, false, [tried]))
  if (!created) return
  await adoptServerId(operation, { kind: 'timesheet', oldId: operation.entityId, newId: created.id })
}

export const syncTimesheetUpdate: Uploader = async (operation) => {
  LegacyAnalytics.track('Timesheet', 'Edit', 'Sync')
  const record = await recordOf('timesheets', operation)
  // Earlier versions of the app did not note what was changed.
  const changes = record.changes ?? buildLegacyTimesheetPayload(record)
  const docket = changes.digital_docket && { digital_docket: digitalDocketOf(record) }
  const timesheets = [{ ...changes, ...docket, id: record.id }]
  taken(await putTimesheets({ timesheets, fetchOptions: named(operation), reportError: false }))
  await forgetChanges(record, operation)
}

/** Unless the worker has changed more: then the server may not have it all. */
async function forgetChanges({ id, changes }: OfflineTimesheet, { queueId }: QueuedOperation): Promise<void> {
  const isAnother = (other: QueuedOperation) =>
    other.action === 'timesheetUpdate' && other.entityId === String(id) && other.queueId !== queueId
  if (queuedChanges().operationServices.some((change) => isAnother(change.getSnapshot().context))) return
  const isSent = (record: OfflineTimesheet) =>
    record.id === id && JSON.stringify(record.changes) === JSON.stringify(changes)
  await updateOfflineList('timesheets', (records) =>
    records.map((record) => (isSent(record) ? { ...record, changes: { id } } : record)),
  )
}
