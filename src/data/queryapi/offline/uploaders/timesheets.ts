import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { updateOfflineList } from '../lists/updateOfflineList'
import { queuedChanges } from '#/offline/queue/lookups'
import type { Uploader } from '#/offline/queue/operationKinds'
import { Refused } from '#/offline/queue/outcome'
import type { QueuedOperation } from '#/offline/queue/queuedChange'
import { t } from '#/foundation/texts/translator'
import { timeRangeText } from '#/util/dates'
import { timesheetFragment } from '../../records'
import { ask, isMe } from '../../writes/findArrived'
import { putTimesheets, sendTimesheets } from '../../writes/timesheets'
import { adoptServerId } from '../adoptServerId'
import { taken } from '../outcome'
import { digitalDocketOf, type OfflineTimesheet, textOfHours, toSend } from '../timesheetFields'
import { recordOf, sendingOf } from './common'

export const syncTimesheetCreate: Uploader = async (operation) => {
  LegacyAnalytics.track('Timesheet', 'New', 'Sync')
  const record = await recordOf('timesheets', operation)
  const [created] = taken(await sendTimesheets([toSend(record)], sendingOf(operation)))
  if (!created) return
  await adoptServerId(operation, { kind: 'timesheet', oldId: operation.entityId, newId: created.id })
}

export const syncTimesheetUpdate: Uploader = async (operation) => {
  LegacyAnalytics.track('Timesheet', 'Edit', 'Sync')
  const record = await recordOf('timesheets', operation)
  await checkHours(record, operation)
  // Earlier versions of the app did not note what was changed.
  const changes = record.changes ?? toSend(record)
  // By now it may have another id.
  const docket = changes.digital_docket && { digital_docket: digitalDocketOf(record) }
  const timesheets = [{ ...changes, ...docket, id: record.id }]
  const fetchOptions = { exponentialBackOff: true }
  taken(await putTimesheets({ timesheets, fetchOptions, reportError: false }))
  await forgetChanges(record, operation)
}

/** Where somebody else has corrected the same hours, the worker decides once they know. */
async function checkHours(record: OfflineTimesheet, { errorMessages }: QueuedOperation): Promise<void> {
  const { id, user, hoursBefore } = record
  if (!hoursBefore) return
  const [there] = await ask(isMe(user) ? 'Timesheets' : 'SupervisorTimesheets', timesheetFragment, { id })
  if (!there || [hoursBefore, textOfHours(record)].includes(textOfHours(there))) return
  const hours = there.timesheet_activities.map((row) => timeRangeText(row as TimeRow)).join(', ')
  const refusal = t('timesheet.changedByOther', hours)
  if (!errorMessages?.includes(refusal)) throw new Refused([refusal])
}
type TimeRow = Parameters<typeof timeRangeText>[0]

/** Unless the worker has changed more: then the server may not have it all. */
async function forgetChanges({ id, changes }: OfflineTimesheet, { queueId }: QueuedOperation): Promise<void> {
  const isAnother = (other: QueuedOperation) =>
    other.action === 'timesheetUpdate' && other.entityId === String(id) && other.queueId !== queueId
  if (queuedChanges().operationServices.some((change) => isAnother(change.getSnapshot().context))) return
  const isSent = (record: OfflineTimesheet) =>
    record.id === id && JSON.stringify(record.changes) === JSON.stringify(changes)
  await updateOfflineList('timesheets', (records) =>
    records.map((record) =>
      isSent(record) ? { ...record, changes: { id }, hoursBefore: undefined } : record,
    ),
  )
}
