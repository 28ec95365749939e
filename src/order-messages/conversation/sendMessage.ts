import {
  addOrderMessage,
  type AddOrderMessageMutation,
  getOrderMessages,
  type OrderJournalFragment,
} from '#/data/dashboard/documents'
import { readAnew } from '#/data/dashboard/readAnew'
import { type MutationResult, runMutation } from '#/data/dashboard/runMutation'
import { sendOnce, type Write } from '#/data/writing/sendOnce'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { AppStore } from '#/state/stores/AppStore'

interface NewMessage {
  orderId: number
  comment: string
  /** Where its picture is stored. */
  attachment?: string
}

/** Shows a new message in the open conversation. */
function addOrderMessageToCache(journal: OrderJournalFragment, orderId: number): void {
  AppStore.graphClient?.cache.updateQuery({ query: getOrderMessages, variables: { orderId } }, (data) => ({
    __typename: 'Query' as const,
    orderJournals: {
      __typename: 'OrderJournalConnection' as const,
      edges: [
        // An earlier try may have left it there.
        ...(data?.orderJournals?.edges ?? []).filter(({ node }) => node.id !== journal.id),
        { __typename: 'OrderJournalEdge' as const, node: journal },
      ],
    },
  }))
  LegacyAnalytics.track('My Day', 'Order Messages', 'Created', { hasAttachment: !!journal.attachment })
}

const messageWrite: Write<NewMessage, MutationResult<AddOrderMessageMutation>> = {
  name: 'orderMessage',
  send({ orderId, ...message }, sending) {
    const input = { ...message, identifier: orderId, displayInMobile: true }
    return runMutation(addOrderMessage, { variables: { input }, sending })
  },
  async find({ orderId, comment, attachment }, { since, others }) {
    const { orderJournals } = await readAnew(getOrderMessages, { orderId })
    const journal = orderJournals?.edges
      .map(({ node }) => node)
      .find(
        (message) =>
          !others?.includes(message.id) &&
          message.addedAt * 1000 >= since &&
          message.actionedBy === AppStore.user?.fullName &&
          (message.comment ?? '') === comment &&
          (message.attachment?.path ?? '') === (attachment ?? ''),
      )
    const addOrderJournal = journal && { __typename: 'OrderJournalPayload' as const, journal }
    return addOrderJournal && { success: true, data: { __typename: 'Mutation', addOrderJournal } }
  },
  // The same words sent twice are two messages.
  recordOf: ({ data }) => data?.addOrderJournal?.journal?.id,
}

/** True when the server has it. `draft` names it until then. */
export async function sendMessage(message: NewMessage, draft: string): Promise<boolean> {
  const { success, data, error } = await sendOnce(messageWrite, message, {
    draft,
    isStored: true,
    isQuiet: true,
  })
  if (!success) console.error('[gt]: Unable to send an order message:', error)
  const journal = data?.addOrderJournal?.journal
  if (journal) addOrderMessageToCache(journal, message.orderId)
  return success
}
