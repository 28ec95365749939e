import { mutationClient, type QueryResult } from '../../clients/GraphQLBatchClient'
import { graphqlString } from '../fragment'
import type { EntityId } from '../stores/entityTypes'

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

async function write(
  kind: 'create' | 'update',
  materialTransaction: object,
  onSuccess?: () => void,
): Promise<QueryResult<Written>> {
  const type = kind === 'create' ? 'MaterialTransactionCreate' : 'MaterialTransactionUpdate'
  const query = graphqlString`mutation ${kind}MaterialTransaction($materialTransaction: ${type}!) {
    MaterialTransactions { ${kind}(materialTransaction: $materialTransaction) { id } }
  }`
  const answer = await mutationClient.mutation<Written>({ query, variables: { materialTransaction } })
  if (answer.success) onSuccess?.()
  return answer
}

export const createMaterialTransaction = (item: MaterialTransactionCreate, onSuccess?: () => void) =>
  write('create', item, onSuccess)

export const updateMaterialTransaction = (item: MaterialTransactionUpdate, onSuccess?: () => void) =>
  write('update', item, onSuccess)

export function deleteMaterialTransaction({ id }: { id: EntityId }): Promise<QueryResult<Written>> {
  const query = graphqlString`mutation deleteMaterialTransaction($id: Int!) {
    MaterialTransactions { delete(id: $id) { id } }
  }`
  return mutationClient.mutation<Written>({ query, variables: { id: Number(id) } })
}
