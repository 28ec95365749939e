import type { GraphOperation } from '#/offline/queue/queuedChange'
import { rawRecord } from '#/data/dashboard/cache/rawRecord'
import { cacheKey } from '#/data/dashboard/cacheId'
import { dashboardCache } from '#/data/dashboard/dashboardCache'
import { tellServerId } from '#/data/dashboard/serverIds'
import { replaceServerCopies } from '../record/days'
import type { TimesheetInput } from './trackSent'

export const inputOf = ({ variables }: GraphOperation) => variables.input as TimesheetInput

export const isCreate = ({ operationName }: GraphOperation): boolean =>
  operationName === 'saveDailyLogTimesheet'

/** The server has it under this id: no day shall show both. */
export function tellTimesheetId(id: string, timesheetId: number): void {
  tellServerId(id, timesheetId)
  const date = rawRecord(dashboardCache(), id)?.date
  if (date) replaceServerCopies({ id: cacheKey(id), date: String(date) }, timesheetId)
}
