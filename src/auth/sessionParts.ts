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

export const startSessionParts = () => runAll('start')
export const endSessionParts = () => runAll('end')

async function runAll(step: 'start' | 'end'): Promise<void> {
  await Promise.all(parts.map((part) => guarded(`${step} ${part.name}`, () => part[step]?.())))
}

/** Neither a failure nor a silent server keeps the user from going on. */
export async function guarded(what: string, work: () => unknown): Promise<void> {
  let timer: ReturnType<typeof setTimeout> | undefined
  const tooLate = new Promise((_resolve, reject) => {
    timer = setTimeout(() => reject(new Error('It takes too long')), TIME_LIMIT)
  })
  try {
    await Promise.race([Promise.resolve().then(work), tooLate])
  } catch (error) {
    console.error(`[GT]: Unable to ${what}:`, error)
  } finally {
    clearTimeout(timer)
  }
}
