import { useReactiveVar } from '@apollo/client/react'
import { uploadWithSignedUrl } from '#/data/files/pictureUploads'
import type { PickedImage } from '#/state/media'
import { inThisSession, whileSessionLasts } from '#/state/session'
import { AppStore } from '#/state/stores/AppStore'
import { sessionVar } from '#/util/sessionVar'
import type { FailedMessage } from './conversation'
import { sendMessage } from './sendMessage'

export interface Draft {
  comment: string
  image?: PickedImage
}

/** Those of all orders: whoever has sent one may be on another page when it fails. */
const unsent = sessionVar<readonly (FailedMessage & { orderId: number })[]>([])

/** Writes to an order. What could not be sent waits here for a tap: it is never sent again by itself. */
export function useOrderMessages(orderId: number) {
  const failed = useReactiveVar(unsent).filter((message) => message.orderId === orderId)

  /** Gives whether the server has it now. */
  async function deliver({ comment, image }: Draft, id: string): Promise<boolean> {
    const here = inThisSession()
    try {
      const attachment = image && (await here(uploadWithSignedUrl(image, 'ORDER_JOURNAL_ATTACHMENT')))
      return await here(sendMessage({ orderId, comment, attachment }, id))
    } catch (error) {
      here()
      console.error('[gt]: Unable to send an order message:', error)
      return false
    }
  }

  const send = (draft: Draft) =>
    whileSessionLasts(async (here) => {
      const id = crypto.randomUUID()
      if (await here(deliver(draft, id))) return
      const actionedBy = AppStore.user?.fullName ?? ''
      const message = { ...draft, id, orderId, actionedBy, addedAt: Date.now() / 1000, isRetrying: false }
      unsent([...unsent(), message])
    })

  const retry = (message: FailedMessage) =>
    whileSessionLasts(async (here) => {
      const others = () => unsent().filter(({ id }) => id !== message.id)
      unsent([...others(), { ...message, orderId, isRetrying: true }])
      const isSent = await here(deliver(message, message.id))
      unsent(isSent ? others() : [...others(), { ...message, orderId }])
    })

  return { failed, send, retry }
}
