import { DateTime } from 'luxon'
import type { OrderJournalFragment } from '#/data/dashboard/documents'
import { t } from '#/foundation/texts/translator'
import type { PickedImage } from '#/state/media'
import { formatDayAndMonth } from '#/util/dateFormatters'

/** A message that the server has not taken yet. */
export interface FailedMessage {
  id: string
  comment: string
  /** Seconds. */
  addedAt: number
  actionedBy: string
  image?: PickedImage
  /** It is on its way, also for the first time. */
  isRetrying: boolean
}

export type Message = (OrderJournalFragment & { isFailed: false }) | (FailedMessage & { isFailed: true })

interface Day {
  label: string
  messages: Message[]
}

/** The oldest day first, and in each day the oldest message. */
export function toDays(received: readonly OrderJournalFragment[], failed: readonly FailedMessage[]): Day[] {
  const messages: Message[] = [
    ...received
      .filter(({ displayInMobile }) => displayInMobile)
      .map((message) => ({ ...message, isFailed: false as const })),
    ...failed.map((message) => ({ ...message, isFailed: true as const })),
  ].sort((one, other) => one.addedAt - other.addedAt)

  const days = new Map<string, Day>()
  for (const message of messages) {
    const time = DateTime.fromSeconds(message.addedAt)
    const date = time.toISODate()!
    const isToday = date === DateTime.now().toISODate()
    const day = days.get(date) ?? { label: isToday ? t('Today') : formatDayAndMonth(time), messages: [] }
    days.set(date, day)
    day.messages.push(message)
  }
  return [...days.values()]
}
