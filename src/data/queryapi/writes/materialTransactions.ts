/*
 * Creates, updates and deletes material transactions through GraphQL mutations. A create goes
 * through sendOnce, for which chargeableItem says how to find the record of an earlier try,
 * correct it or send it. Updates and deletes are marked repeatable and go out directly. Create,
 * update and that correction share one function for the mutation.
 */
import { success } from '../../clients/ApiResult'
import { mutationClient, type QueryResult } from '../../clients/GraphQLBatchClient'
import { repeatable, type WriteOptions } from '../../clients/ApiClient'
import { graphqlString } from '../fragment'
import type { EntityId } from '../stores/entityTypes'
import { PagedStore } from '../stores/PagedStore'
import { reportApiError } from '../../clients/reportApiError'
import { sendOnce, type Write } from '#/data/writing/sendOnce'
import { ask, findOwn, holds, idOf, made, newestFirst, withIds, type Corrected } from './findArrived'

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

/**
 * Partial, because each mutation asks for just one of the three; the others are absent from its
 * answer.
 */
type Written = { MaterialTransactions: Partial<Record<'create' | 'update' | 'delete', { id: number }>> }

function write(
  kind: 'create' | 'update',
  materialTransaction: object,
  options: WriteOptions,
): Promise<QueryResult<Written>> {
  // The kind and the input type become part of the query's text, which works because both come
  // from a fixed pair. The values themselves travel as variables.
  const type = kind === 'create' ? 'MaterialTransactionCreate' : 'MaterialTransactionUpdate'
  const query = graphqlString`mutation ${kind}MaterialTransaction($materialTransaction: ${type}!) {
    MaterialTransactions { ${kind}(materialTransaction: $materialTransaction) { id } }
  }`
  return mutationClient.mutation<Written>({ query, variables: { materialTransaction } }, true, options)
}

interface Arrived extends Corrected, Omit<MaterialTransactionFields, 'dockets'> {
  dockets: { number: string | null; docket_date: string | null }[] | null
}

/**
 * Makes dockets comparable by number and day; the image takes no part. An empty number counts as
 * null, and a null list as an empty one: a docket with number '' and no date gives [[null,null]],
 * no dockets give []. The order of the dockets counts.
 */
const docketsOf = (dockets: Arrived['dockets'] | readonly MaterialTransactionDocket[]) =>
  JSON.stringify(
    (dockets ?? []).map(({ number, docket_date }) => [number || null, docket_date?.slice(0, 10) || null]),
  )

const links = ['material', 'activity', 'asset', 'supplier'] as const

/**
 * No row under the id means deleted. A failing query rejects instead, so callers must not take
 * that for an answer.
 */
const isDeleted = async (id: number) => (await ask('MaterialTransactions', 'id', { id })).length === 0

const chargeableItem: Write<MaterialTransactionCreate, QueryResult<Written>, MaterialTransactionCreate> = {
  name: 'chargeableItem',
  // Looks among the records of the same order task for one that equals what was sent. Order and
  // additional_questions are not compared. Undefined means that none was found.
  async find(sent, first) {
    const rows = await ask<Arrived>(
      'MaterialTransactions',
      `${made} quantity rate comments additional_answers dockets { number docket_date } ${withIds([...links, 'modified_by'])}`,
      { exact: { order_task_id: String(sent.order_task.id) }, options: newestFirst },
    )
    // Number() lets a quantity or rate that arrives as numeric text match too, and a null comment
    // counts as the empty one.
    const found = findOwn(
      rows,
      first,
      (row) =>
        links.every((link) => idOf(row[link]) === idOf(sent[link])) &&
        Number(row.quantity) === sent.quantity &&
        Number(row.rate) === sent.rate &&
        (row.comments ?? '') === sent.comments &&
        docketsOf(row.dockets) === docketsOf(sent.dockets) &&
        holds(row.additional_answers ?? [], sent.additional_answers ?? []),
    )
    return found && success({ MaterialTransactions: { create: { id: found.id } } })
  },
  recordOf: ({ body }) => body?.MaterialTransactions.create?.id,
  // The order task is taken out because an update has no such field. On success the answer of the
  // create is handed on, not that of the update, so that recordOf still finds the id under create.
  async correct(arrived, { order_task: _task, ...item }) {
    // Relies on an answer that carries a created record; one without a body would throw here.
    const { id } = arrived.body!.MaterialTransactions.create!
    const answer = await write('update', { ...item, id }, repeatable)
    return answer.success ? arrived : answer
  },
  isGone: ({ body }) => isDeleted(body!.MaterialTransactions.create!.id),
  send: (item, options) => write('create', item, options),
}

/** The lists are read anew. */
async function thenFlushLists(sent: Promise<QueryResult<Written>>): Promise<QueryResult<Written>> {
  // The flush has to wait for the answer: lists read before the server has the change would hold
  // the old state again.
  const answer = await sent
  if (answer.success) PagedStore.materialTransactions.flushCache()
  return answer
}

export const createMaterialTransaction = (item: MaterialTransactionCreate, draft: string) =>
  thenFlushLists(sendOnce(chargeableItem, item, { draft }))

export const updateMaterialTransaction = (item: MaterialTransactionUpdate) =>
  thenFlushLists(write('update', item, repeatable))

const remove = graphqlString`mutation deleteMaterialTransaction($id: Int!) {
  MaterialTransactions { delete(id: $id) { id } }
}`

/** Also when an earlier try, or somebody else, has deleted it. */
export async function deleteMaterialTransaction(item: { id: EntityId }): Promise<QueryResult<Written>> {
  const id = Number(item.id)
  // No dialog here, since a failure may turn out to be a record that is already gone. The error is
  // reported below, once that is ruled out.
  const answer = await mutationClient.mutation<Written>(
    { query: remove, variables: { id } },
    false,
    repeatable,
  )
  if (answer.success) return answer
  // When this check fails as well, nothing is known about the record, so it counts as not deleted
  // and the first error stands.
  if (await isDeleted(id).catch(() => false)) return success({ MaterialTransactions: { delete: { id } } })
  void reportApiError({ error: answer.error })
  return answer
}
