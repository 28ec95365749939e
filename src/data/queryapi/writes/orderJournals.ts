import { AppStore } from '#/state/stores/AppStore'
import { mutationClient, type QueryResult } from '../../clients/GraphQLBatchClient'
import { graphqlString } from '../fragment'
import type { JournalEntry } from '../records'
import type { EntityId } from '../stores/entityTypes'
import { underOneName } from './underOneName'
import { ask, isSince, unlessArrived } from './unlessArrived'

interface OrderJournalInput {
  comment: string
  /** The path of an uploaded picture. */
  attachment: string | null
  /** The order's database id. */
  identifier: EntityId
  show_in_groundtally_app: true
}

interface CreatedJournal {
  id: number
  date_added: number
  actioned_by: string | null
  comment: string | null
  attachment: string | null
  module_name: string
}
type Created = { JournalEntries: { createOrderJournal: CreatedJournal } }

const fields = 'id customer_id date_added actioned_by username comment attachment module_name'

/** The entry that an earlier try has left, when only its answer was lost. */
async function findJournal(
  { comment, identifier }: OrderJournalInput,
  since: number,
): Promise<Created | undefined> {
  const rows = await ask<CreatedJournal>(
    'JournalEntries',
    'JournalEntry',
    'id date_added actioned_by comment attachment module_name',
    { exact: { module: 'orders', identifier }, options: { limit: 25 } },
  )
  const found = rows.find(
    (row) =>
      isSince(row.date_added * 1000, since) &&
      row.comment === comment &&
      row.actioned_by === AppStore.user?.fullName,
  )
  return found && { JournalEntries: { createOrderJournal: found } }
}

/** Leaves a message on an order; on success the new entry, as the lists hold it. */
export async function addOrderJournal(
  journal: OrderJournalInput,
): Promise<{ success: false } | { success: true; entry: JournalEntry }> {
  const query = graphqlString`mutation addOrderJournal($journal: JournalEntry!) {
    JournalEntries { createOrderJournal(journal: $journal) { ${fields} show_in_groundtally_app } }
  }`
  const answer = await underOneName<QueryResult<Created>>(journal, (options, since) =>
    unlessArrived(
      options,
      () => findJournal(journal, since),
      () => mutationClient.mutation<Created>({ query, variables: { journal } }, true, options),
    ),
  )
  if (!answer.success) return { success: false }
  const { date_added, actioned_by, module_name, id, comment, attachment } =
    answer.body.JournalEntries.createOrderJournal
  return {
    success: true,
    entry: {
      id,
      comment,
      attachment,
      dateAdded: date_added,
      actionedBy: actioned_by,
      moduleName: module_name,
      identifier: journal.identifier,
    },
  }
}
