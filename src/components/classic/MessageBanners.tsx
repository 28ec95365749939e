import { useEffect, useState } from 'react'
import { createPortal } from 'react-dom'
import {
  defaultMessageDuration,
  MessageService,
  type BannerMessage,
  type BannerMessageHandle,
} from '#/util/MessageService'
import { Backdrop } from './Backdrop'
import { MessageBanner } from './MessageBanner'
import { overlayRoot } from './overlayRoot'
import './MessageBanners.css'

interface ShownMessage {
  id: number
  message: BannerMessage
  isLeaving: boolean
}

const fadeDuration = 400

/** The one host of the banner messages; the main shell mounts it above its pages. */
export function MessageBanners() {
  const [shown, setShown] = useState<ShownMessage[]>([])
  const [{ add, remove }] = useState(() => createHost(setShown))

  useEffect(() => {
    MessageService.takeUnobservedMessages().forEach(add)
    MessageService.setListener(add)
    return () => MessageService.removeListener(add)
  }, [add])

  return createPortal(
    <div className="message-layer">
      <Backdrop show={shown.some(({ message }) => message.variant === 'action')} />
      <div className="message-banners">
        {shown.map(({ id, message, isLeaving }) => (
          <MessageBanner key={id} message={message} isLeaving={isLeaving} onClose={() => remove(id)} />
        ))}
      </div>
    </div>,
    overlayRoot(),
  )
}

type Change = (change: (shown: ShownMessage[]) => ShownMessage[]) => void

/** The rules of the banners' coming and going, over the state of the host. */
function createHost(setShown: Change) {
  let lastId = 0
  const lifetimes = new Map<number, ReturnType<typeof setTimeout>>()

  const update = (id: number, change: Partial<ShownMessage>) =>
    setShown((shown) => shown.map((entry) => (entry.id === id ? { ...entry, ...change } : entry)))

  const remove = (id: number) => {
    clearTimeout(lifetimes.get(id))
    lifetimes.delete(id)
    update(id, { isLeaving: true })
    setTimeout(() => setShown((shown) => shown.filter((entry) => entry.id !== id)), fadeDuration)
  }

  /** A new content starts a new lifetime: the former one would take it away too soon. */
  const startLifetime = (id: number, { variant, duration }: BannerMessage) => {
    clearTimeout(lifetimes.get(id))
    if (variant !== 'success' && variant !== 'error') return
    lifetimes.set(
      id,
      setTimeout(() => remove(id), (duration || defaultMessageDuration) * 1000),
    )
  }

  const add = (message: BannerMessage): BannerMessageHandle => {
    const id = ++lastId
    setShown((shown) => [...shown, { id, message, isLeaving: false }])
    startLifetime(id, message)
    return {
      dispose: () => remove(id),
      replace: (next) => {
        if (!next) return
        update(id, { message: next })
        startLifetime(id, next)
      },
    }
  }

  return { add, remove }
}
