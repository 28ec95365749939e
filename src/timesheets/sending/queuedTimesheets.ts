import { isLocalOnlyId } from '#/util/localIds'
import { graphOperationsOf } from '#/offline/queue/lookups'
import type { GraphOperation } from '#/offline/queue/queuedChange'
import { rawRecord } from '#/data/dashboard/cache/rawRecord'
import { cacheKey } from '#/data/dashboard/cacheId'
import { dashboardCache } from '#/data/dashboard/dashboardCache'
import { writeCacheFields } from '#/data/dashboard/writeCacheFields'
import { removeServerCopies } from '../record/days'
import type { TimesheetInput } from './trackSent'

export const inputOf = ({ variables }: GraphOperation) => variables.input as TimesheetInput

export const isCreate = ({ operationName }: GraphOperation): boolean =>
  operationName === 'saveDailyLogTimesheet'

/** From now on the record, and the edits that wait behind its create, go by the server's id. */
export function tellServerId(id: string, timesheetId: number): void {
  writeCacheFields(id, { timesheetId })
  const date = rawRecord(dashboardCache(), id)?.date
  if (date) removeServerCopies({ id: cacheKey(id), date: String(date) }, timesheetId)
  for (const change of graphOperationsOf(id)) {
    const { operation } = change.getSnapshot().context
    if (isCreate(operation)) continue
    const variables = { ...operation.variables, timesheetId }
    change.send({ type: 'UPDATE_OPERATION_CONTEXT', data: { operation: { ...operation, variables } } })
  }
}

/** What the change itself has learnt, else the cached database id, else the global id. */
export function serverIdOf(timesheet: string, known: unknown): unknown {
  if (typeof known === 'number') return known
  const cached = rawRecord(dashboardCache(), timesheet)?.timesheetId
  if (cached) return cached
  const id = cacheKey(timesheet)
  if (isLocalOnlyId(id)) throw new Error(`${timesheet} is not on the server yet`)
  return id
}
