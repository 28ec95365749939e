/*
 * Leaves a message in the journal of an order. The entry goes through sendOnce, and journalEntry
 * tells how to recognise one that an earlier try has already brought to the server. Whether found
 * or newly created, the record comes back in the same shape and is then renamed into the form that
 * the lists use.
 */
import { AppStore } from '#/state/stores/AppStore'
import { success } from '../../clients/ApiResult'
import { mutationClient, type QueryResult } from '../../clients/GraphQLBatchClient'
import { graphqlString } from '../fragment'
import type { JournalEntry } from '../records'
import type { EntityId } from '../stores/entityTypes'
import { sendOnce, type Write } from '#/data/writing/sendOnce'
import { ask, isAnothers } from './findArrived'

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

const create = graphqlString`mutation addOrderJournal($journal: JournalEntry!) {
  JournalEntries { createOrderJournal(journal: $journal) { ${fields} show_in_groundtally_app } }
}`

const journalEntry: Write<OrderJournalInput, QueryResult<Created>> = {
  name: 'journalEntry',
  async find({ comment, identifier, attachment }, first) {
    // Asks for more than the id, because a row found here stands in for the create's answer and
    // has to fill the whole list entry.
    const rows = await ask<CreatedJournal>(
      'JournalEntries',
      'id date_added actioned_by comment attachment module_name',
      { exact: { module: 'orders', identifier }, options: { limit: 25 } },
    )
    // date_added is in seconds and first.since in milliseconds: 1700 becomes 1700000 before they
    // are compared. Attachments match by presence alone, so two different paths count as equal,
    // and null equals an empty one. The author is compared by full name, as the row carries no
    // user id.
    const found = rows.findLast(
      (row) =>
        row.date_added * 1000 >= first.since &&
        !isAnothers(row, first) &&
        row.comment === comment &&
        !!row.attachment === !!attachment &&
        row.actioned_by === AppStore.user?.fullName,
    )
    return found && success({ JournalEntries: { createOrderJournal: found } })
  },
  recordOf: ({ body }) => body?.JournalEntries.createOrderJournal.id,
  send(entry, options) {
    // The id may be held as text; the number replaces it because it comes after the spread.
    const journal = { ...entry, identifier: Number(entry.identifier) }
    return mutationClient.mutation<Created>({ query: create, variables: { journal } }, true, options)
  },
}

/** Leaves a message on an order; on success the new entry, as the lists hold it. */
export async function addOrderJournal(
  journal: OrderJournalInput,
  draft: string,
): Promise<{ success: false } | { success: true; entry: JournalEntry }> {
  const answer = await sendOnce(journalEntry, journal, { draft })
  // The error itself is dropped here; the caller learns only that it failed.
  if (!answer.success) return { success: false }
  const { date_added, actioned_by, module_name, id, comment, attachment } =
    answer.body.JournalEntries.createOrderJournal
  // The order's id is taken from what was sent, since the answer's type has no such field.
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
