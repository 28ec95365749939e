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

interface Unsent extends FailedMessage {
  orderId: number
}

/** Those of all orders: whoever writes one may be on another page before it has gone out. */
const unsent = sessionVar<readonly Unsent[]>([])

/** Gives whether the server has it now. */
async function send({ orderId, comment, image, id }: Unsent): Promise<boolean> {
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

/** Writes to an order. What could not be sent waits here for a tap: it is never sent again by itself. */
export function useOrderMessages(orderId: number) {
  const deliver = (message: FailedMessage) =>
    whileSessionLasts(async (here) => {
      const replace = (...now: Unsent[]) =>
        unsent([...unsent().filter(({ id }) => id !== message.id), ...now])
      const own = { ...message, orderId }
      replace({ ...own, isRetrying: true })
      if (await here(send(own))) replace()
      else replace({ ...own, isRetrying: false })
    })

  return {
    failed: useReactiveVar(unsent).filter((message) => message.orderId === orderId),
    retry: deliver,
    send: (draft: Draft) =>
      deliver({
        ...draft,
        id: crypto.randomUUID(),
        actionedBy: AppStore.user?.fullName ?? '',
        addedAt: Date.now() / 1000,
        isRetrying: true,
      }),
  }
}
