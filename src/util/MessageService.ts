import { onSessionEnd } from './sessionEnd'

export type MessageVariant = 'success' | 'error' | 'warning' | 'info' | 'action'

export interface BannerMessage {
  variant: MessageVariant
  /** Already translated. */
  text: string
  /** A tap on the banner runs it and closes the banner. */
  onClick?: () => void
  /** Seconds that a "success" or "error" banner stays. */
  duration?: number
}

export interface BannerMessageHandle {
  dispose: () => void
  replace: (message?: BannerMessage) => void
}

export type MessageListener = (message: BannerMessage) => BannerMessageHandle

/** Seconds. */
export const defaultMessageDuration = 2.5

/** Shows short banner messages over whatever screen is open; without a host on screen they wait. */
export class MessageServiceClass {
  private listener: MessageListener | null = null
  private unobservedMessages: BannerMessage[] = []

  addMessage(message: BannerMessage): BannerMessageHandle | null {
    if (this.listener) return this.listener(message)
    this.unobservedMessages.push(message)
    return null
  }

  setListener(listener: MessageListener) {
    this.listener = listener
  }

  /** A host that goes takes only itself away, never the host that came after it. */
  removeListener(listener: MessageListener) {
    if (this.listener === listener) this.listener = null
  }

  getUnobservedMessages(): readonly BannerMessage[] {
    return this.unobservedMessages
  }

  /** Hands over the waiting messages: no later host shows them again. */
  takeUnobservedMessages(): BannerMessage[] {
    return this.unobservedMessages.splice(0)
  }
}

export const MessageService = new MessageServiceClass()

onSessionEnd(() => void MessageService.takeUnobservedMessages())
