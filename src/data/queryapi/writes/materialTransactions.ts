import { mutationClient, type QueryResult } from '../../clients/GraphQLBatchClient'
import type { FetchOptions } from '../../clients/ApiClient'
import { graphqlString } from '../fragment'
import type { EntityId } from '../stores/entityTypes'
import { underOneName } from './underOneName'
import { ask, isMine, isSince, newestFirst, unlessArrived } from './unlessArrived'

interface Linked {
  id: EntityId | null
}

export interface MaterialTransactionDocket {
  /** The path under which the photo is stored, or the address that the record gives for it. */
  image: { filename?: string; path: string } | null
  number?: string | null
  docket_date?: string | null
}

/** All ids are database ids. What is absent stays as it is, null empties it. */
export interface MaterialTransactionFields {
  material: Linked
  order: Linked
  quantity: number
  rate: number
  activity?: Linked | null
  asset?: Linked | null
  supplier?: Linked | null
  /** They replace those of the record. */
  dockets: MaterialTransactionDocket[]
  comments: string
  additional_answers?: readonly object[]
  additional_questions?: { fields?: readonly object[] }
}

export interface MaterialTransactionCreate extends MaterialTransactionFields {
  order_task: Linked
}
export interface MaterialTransactionUpdate extends MaterialTransactionFields {
  id: EntityId
}

type Written = { MaterialTransactions: Partial<Record<'create' | 'update' | 'delete', { id: number }>> }

function write(
  kind: 'create' | 'update',
  materialTransaction: object,
  options?: FetchOptions,
): Promise<QueryResult<Written>> {
  const type = kind === 'create' ? 'MaterialTransactionCreate' : 'MaterialTransactionUpdate'
  const query = graphqlString`mutation ${kind}MaterialTransaction($materialTransaction: ${type}!) {
    MaterialTransactions { ${kind}(materialTransaction: $materialTransaction) { id } }
  }`
  return mutationClient.mutation<Written>({ query, variables: { materialTransaction } }, true, options)
}

interface Arrived {
  id: number
  quantity: number
  comments: string | null
  created_time: string
  created_by: { id: number } | null
  material: { id: number }
}

/** The item that an earlier try has left, when only its answer was lost. */
async function findCreated(item: MaterialTransactionCreate, since: number): Promise<Written | undefined> {
  const rows = await ask<Arrived>(
    'MaterialTransactions',
    'MaterialTransaction',
    'id quantity comments created_time created_by { id } material { id }',
    { exact: { order_task_id: item.order_task.id }, options: newestFirst },
  )
  const found = rows.find(
    (row) =>
      isMine(row) &&
      isSince(Date.parse(row.created_time), since) &&
      row.material.id === Number(item.material.id) &&
      row.quantity === item.quantity &&
      (row.comments ?? '') === item.comments,
  )
  return found && { MaterialTransactions: { create: { id: found.id } } }
}

/** `onSuccess` runs before the answer is given. */
export async function createMaterialTransaction(
  item: MaterialTransactionCreate,
  onSuccess?: () => void,
): Promise<QueryResult<Written>> {
  const answer = await underOneName<QueryResult<Written>>(item, (options, since) =>
    unlessArrived(
      options,
      () => findCreated(item, since),
      () => write('create', item, options),
      true,
    ),
  )
  if (answer.success) onSuccess?.()
  return answer
}

export async function updateMaterialTransaction(
  item: MaterialTransactionUpdate,
  onSuccess?: () => void,
): Promise<QueryResult<Written>> {
  const answer = await write('update', item)
  if (answer.success) onSuccess?.()
  return answer
}

/** An earlier try may have deleted it, when only its answer was lost. */
async function findDeleted(id: number): Promise<Written | undefined> {
  const rows = await ask('MaterialTransactions', 'MaterialTransaction', 'id', { exact: { id } })
  return rows.length === 0 ? { MaterialTransactions: { delete: { id } } } : undefined
}

export function deleteMaterialTransaction(item: { id: EntityId }): Promise<QueryResult<Written>> {
  const query = graphqlString`mutation deleteMaterialTransaction($id: Int!) {
    MaterialTransactions { delete(id: $id) { id } }
  }`
  const id = Number(item.id)
  return underOneName<QueryResult<Written>>({ deletedItem: id }, (options) =>
    unlessArrived(
      options,
      () => findDeleted(id),
      () => mutationClient.mutation<Written>({ query, variables: { id } }, true, options),
    ),
  )
}
