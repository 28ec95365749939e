import { useRef, useState } from 'react'
import { getOrderMessages, addOrderMessage, type OrderJournalFragment } from '#/data/dashboard/documents'
import { runMutation } from '#/data/dashboard/runMutation'
import { takesWriteKeys } from '#/data/endpoints/endpoints'
import { uploadWithSignedUrl } from '#/data/pictureUploads'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import type { ImageRecord } from '#/state/media'
import { inThisSession, SessionOver } from '#/state/session'
import { AppStore } from '#/state/stores/AppStore'
import type { FailedMessage } from './conversation'

export interface Draft {
  comment: string
  image?: ImageRecord
}

interface Delivery extends Draft {
  /** The server takes one name once. */
  id: string
  /** Where the picture lies, as soon as it does. */
  attachment?: string
  /** The messages that were there before it was first sent. */
  known: Set<string>
}

const readMessages = (orderId: number): OrderJournalFragment[] =>
  AppStore.graphClient
    ?.readQuery({ query: getOrderMessages, variables: { orderId } })
    ?.orderJournals?.edges.map(({ node }) => node) ?? []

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

/** A message whose answer was lost may be there: it must not go out a second time. */
async function hasArrived({ comment, image, known }: Delivery, orderId: number): Promise<boolean> {
  await AppStore.graphClient?.query({
    query: getOrderMessages,
    variables: { orderId },
    fetchPolicy: 'network-only',
  })
  return readMessages(orderId).some(
    (message) =>
      !known.has(message.id) &&
      message.actionedBy === AppStore.user?.fullName &&
      (message.comment ?? '') === comment &&
      !!message.attachment === !!image,
  )
}

/** Writes to an order. What could not be sent waits here for a tap: it is never sent again by itself. */
export function useOrderMessages(orderId: number) {
  const [failed, setFailed] = useState<FailedMessage[]>([])
  const deliveries = useRef(new Map<string, Delivery>())

  /** Gives whether the server has it now. */
  async function deliver(delivery: Delivery, isRepeated: boolean): Promise<boolean> {
    const { id, comment, image } = delivery
    const here = inThisSession()
    try {
      if (isRepeated && !takesWriteKeys && (await here(hasArrived(delivery, orderId)))) return true
      if (image) delivery.attachment ??= await here(uploadWithSignedUrl(image, 'ORDER_JOURNAL_ATTACHMENT'))
      const { attachment } = delivery
      const input = { comment, identifier: orderId, displayInMobile: true, ...(attachment && { attachment }) }
      const sending = runMutation(addOrderMessage, { variables: { input }, context: { writeKey: id } })
      const { success, data, error } = await here(sending)
      if (!success) throw new Error(error)
      const journal = data?.addOrderJournal?.journal
      if (!journal) return true
      // The same words sent twice are two messages.
      for (const other of deliveries.current.values()) other.known.add(journal.id)
      addOrderMessageToCache(journal, orderId)
      return true
    } catch (error) {
      if (!(error instanceof SessionOver)) console.error('[gt]: Unable to send an order message:', error)
      return false
    }
  }

  async function send(draft: Draft): Promise<void> {
    const id = crypto.randomUUID()
    const delivery = { ...draft, id, known: new Set(readMessages(orderId).map((message) => message.id)) }
    if (await deliver(delivery, false)) return
    deliveries.current.set(id, delivery)
    const actionedBy = AppStore.user?.fullName ?? ''
    setFailed((before) => [
      ...before,
      { ...draft, id, actionedBy, addedAt: Date.now() / 1000, isRetrying: false },
    ])
  }

  async function retry(id: string): Promise<void> {
    const delivery = deliveries.current.get(id)
    if (!delivery) return
    const mark = (isRetrying: boolean) =>
      setFailed((before) =>
        before.map((message) => (message.id === id ? { ...message, isRetrying } : message)),
      )
    deliveries.current.delete(id)
    mark(true)
    if (await deliver(delivery, true)) setFailed((before) => before.filter((message) => message.id !== id))
    else {
      deliveries.current.set(id, delivery)
      mark(false)
    }
  }

  return { failed, send, retry }
}
