import { useState } from 'react'
import { uploadWithSignedUrl } from '#/data/files/pictureUploads'
import type { PickedImage } from '#/state/media'
import { inThisSession, SessionOver } from '#/state/session'
import { AppStore } from '#/state/stores/AppStore'
import type { FailedMessage } from './conversation'
import { sendMessage } from './sendMessage'

export interface Draft {
  comment: string
  image?: PickedImage
}

/** Writes to an order. What could not be sent waits here for a tap: it is never sent again by itself. */
export function useOrderMessages(orderId: number) {
  const [failed, setFailed] = useState<readonly FailedMessage[]>([])

  /** Gives whether the server has it now. */
  async function deliver({ comment, image }: Draft, id: string): Promise<boolean> {
    const here = inThisSession()
    try {
      const attachment = image && (await here(uploadWithSignedUrl(image, 'ORDER_JOURNAL_ATTACHMENT')))
      return await here(sendMessage({ orderId, comment, attachment }, id))
    } catch (error) {
      if (!(error instanceof SessionOver)) console.error('[gt]: Unable to send an order message:', error)
      return false
    }
  }

  async function send(draft: Draft): Promise<void> {
    const id = crypto.randomUUID()
    if (await deliver(draft, id)) return
    const actionedBy = AppStore.user?.fullName ?? ''
    setFailed((before) => [
      ...before,
      { ...draft, id, actionedBy, addedAt: Date.now() / 1000, isRetrying: false },
    ])
  }

  async function retry(message: FailedMessage): Promise<void> {
    const mark = (isRetrying: boolean) =>
      setFailed((before) => before.map((one) => (one.id === message.id ? { ...one, isRetrying } : one)))
    mark(true)
    if (await deliver(message, message.id))
      setFailed((before) => before.filter(({ id }) => id !== message.id))
    else mark(false)
  }

  return { failed, send, retry }
}
