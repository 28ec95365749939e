import { graphOperationsOf } from '#/offline/queue/lookups'
import type { GraphOperation } from '#/offline/queue/queuedChange'
import { isLocalOnlyId } from '#/util/localIds'
import { rawRecord } from './cache/rawRecord'
import { cacheKey } from './cacheId'
import { dashboardCache } from './dashboardCache'
import { serviceOf, serviceOfRecord } from './mutationServices'
import { writeCacheFields } from './writeCacheFields'

/*
 * A record that was made here keeps its name on the device, for the screens that show it. The server gives it an id of its
 * own, which the record then holds in a field, and each change that waits behind its create among its variables: on a full
 * device the queue may be all that is left.
 */

const fieldOf = (record: string): string => serviceOfRecord(record)!.serverId

/** From now on the record, and the changes that wait behind its create, go by the server's id. */
export function tellServerId(record: string, id: number): void {
  const field = fieldOf(record)
  writeCacheFields(record, { [field]: id })
  for (const change of graphOperationsOf(record)) {
    const { context } = change.getSnapshot()
    if (serviceOf(context).type === 'create') continue
    const { operation } = context
    const variables = { ...operation.variables, [field]: id }
    change.send({ type: 'UPDATE_OPERATION_CONTEXT', data: { operation: { ...operation, variables } } })
  }
}

/** How the server names the record that is changed: by what the change has learnt, else by what the record says. */
export function serverIdOf(record: string, variables: GraphOperation['variables']): string | number {
  const field = fieldOf(record)
  const known = variables[field]
  if (typeof known === 'number') return known
  const stored = rawRecord(dashboardCache(), record)?.[field]
  if (stored) return stored as number
  const id = cacheKey(record)
  if (isLocalOnlyId(id)) throw new Error(`${record} is not on the server yet`)
  return id
}
