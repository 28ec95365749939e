import { storageService } from '#/offline/storageService'
import { oneByOne } from '#/util/oneByOne'
import { sessionVar } from '#/util/sessionVar'

export interface OfflineEvent {
  name: string
  payload?: Readonly<Record<string, unknown>>
  eventFiredAt: string
}

const storageKey = 'offline.events'
const flushDelay = 100

const waiting = sessionVar<OfflineEvent[]>(() => [])
/** Reads and writes of the stored list follow one another, so that no event is lost between them. */
const inTurn = oneByOne()

/** Keeps an event on the device until the connection returns. */
export function queueOfflineEvent(
  event: Omit<OfflineEvent, 'eventFiredAt'>,
  eventFiredAt = new Date().toISOString(),
): void {
  waiting().push({ ...event, eventFiredAt })
  setTimeout(flush, flushDelay)
}

function flush(): void {
  const taken = waiting()
  if (taken.length === 0) return
  waiting([])
  inTurn(async () => storageService.setItem(storageKey, [...(await read()), ...taken])).catch(
    (error: unknown) => console.error('[GT]: Unable to keep analytics events:', error),
  )
}

const read = async (): Promise<OfflineEvent[]> => storageService.getItem(storageKey, [])

export function readOfflineEvents(): Promise<OfflineEvent[]> {
  return inTurn(read)
}

const clearOfflineEvents = () => storageService.removeItem(storageKey)

/** Gives the stored events out once: whoever takes them sends them. */
export function takeOfflineEvents(): Promise<OfflineEvent[]> {
  return inTurn(async () => {
    const events = await read()
    if (events.length > 0) await clearOfflineEvents()
    return events
  })
}
