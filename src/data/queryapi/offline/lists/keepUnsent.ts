import { operationsOf, queuedChanges } from '#/offline/queue/lookups'
import { recordName, recordNameOf, type RecordName } from '#/offline/queue/operationKinds'
import type { QueuedOperation } from '#/offline/queue/queuedChange'
import { contextOf, stateOf } from '#/offline/queue/running'
import type { OfflineListName, OfflineRecords } from './offlineLists'

type Names = { [List in OfflineListName]?: (row: OfflineRecords[List]) => RecordName[] }

/** The records whose unsent changes a row shows, as the queue names them: its own and what was made for it. */
const changesShown = {
  formResults: ({ id }) => [recordName('form', id)],
  digitalDockets: ({ id }) => [recordName('docket', id)],
  timesheets: ({ id, allocation }) => [recordName('timesheet', id), recordName('allocation', allocation?.id)],
  allocations: ({ id, timesheet, my_form_results }) => [
    recordName('allocation', id),
    recordName('timesheet', timesheet?.id),
    ...my_form_results.map((result) => recordName('form', result.id)),
  ],
  allocationsMyTeam: ({ my_team }) => my_team.map(({ timesheet }) => recordName('timesheet', timesheet?.id)),
} satisfies Names
export const listsWithUnsent = Object.keys(changesShown) as (keyof typeof changesShown)[]

/** The records with changes that the server does not have yet, as the queue names them. */
export const unsentRecords = (
  operations: readonly QueuedOperation[] = queuedChanges().operationServices.map(contextOf),
): Set<RecordName> => new Set(operations.map(recordNameOf))

/** Whether the queue will still send something for a record: nothing may overtake it. */
export const isOnItsWay = (record: RecordName): boolean =>
  operationsOf(record).some((change) => stateOf(change) !== 'failed' || !!contextOf(change).retryAt)

/** The server's rows, but for those with changes that it does not have yet: they stay as the worker left them. */
export function keepUnsent<Name extends OfflineListName>(
  list: Name,
  fetched: readonly OfflineRecords[Name][],
  stored: readonly OfflineRecords[Name][],
  unsent = unsentRecords(),
): OfflineRecords[Name][] {
  const shown = (changesShown as Names)[list]
  const kept = new Map(
    stored
      .filter((row) => shown?.(row).some((name) => unsent.has(name)))
      .map((row) => [String(row.id), row] as const),
  )
  const rows = fetched.map((row) => kept.get(String(row.id)) ?? row)
  const known = new Set(rows.map((row) => String(row.id)))
  return [...[...kept.values()].filter((row) => !known.has(String(row.id))), ...rows]
}
