import { endsSoon } from '#/util/endsSoon'

/** Something that runs as long as a tenant session does, such as push registration or the reminders. */
export interface SessionPart {
  name: string
  /** Runs when the session stands; never holds it up. */
  start?(): unknown
  /** Runs at the session's end, while the service token is still held. */
  end?(): unknown
}

const parts: SessionPart[] = []
const TIME_LIMIT = 5000

export function joinSession(part: SessionPart): void {
  parts.push(part)
}

/** Nobody waits for them. */
export function startSessionParts(): void {
  for (const part of parts) void guarded(`start ${part.name}`, async () => part.start?.())
}

/** A silent server doesn't keep the user from going. */
export async function endSessionParts(): Promise<void> {
  const ended = parts.map((part) => guarded(`end ${part.name}`, async () => part.end?.()))
  await endsSoon(Promise.all(ended), TIME_LIMIT)
}

export async function guarded(what: string, work: () => unknown): Promise<void> {
  try {
    await work()
  } catch (error) {
    console.error(`[GT]: Unable to ${what}:`, error)
  }
}
