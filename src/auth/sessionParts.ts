import { inThisSession, SessionOver, type Here } from '#/state/session'
import { endsSoon } from '#/util/endsSoon'

/** Something that runs as long as a tenant session does, such as push registration or the reminders. */
interface SessionPart {
  name: string
  /** Runs when the session stands; never holds it up. */
  start?(here: Here): unknown
  /** Runs at the session's end. The user is forgotten by then: a server is told of it with the token that was theirs. */
  end?(token: string | undefined): unknown
}

const parts: SessionPart[] = []
const TIME_LIMIT = 5000

export function joinSession(part: SessionPart): void {
  parts.push(part)
}

/** Nobody waits for them. */
export function startSessionParts(): void {
  for (const part of parts) void guarded(`start ${part.name}`, async () => part.start?.(inThisSession()))
}

/** A silent server doesn't keep the user from going. */
export async function endSessionParts(token: string | undefined): Promise<void> {
  const ended = parts.map((part) => guarded(`end ${part.name}`, async () => part.end?.(token)))
  await endsSoon(Promise.all(ended), TIME_LIMIT)
}

export async function guarded(what: string, work: () => unknown): Promise<void> {
  try {
    await work()
  } catch (error) {
    if (error instanceof SessionOver) return
    console.error(`[GT]: Unable to ${what}:`, error)
  }
}
