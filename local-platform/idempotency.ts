import type { Answer, Call } from './http'

const KEPT = 5000

/**
 * A write that succeeded under an `Idempotency-Key` gives the same answer again and changes nothing; one that is still
 * running is waited for. A refused write may be tried again under its key.
 */
export class RepeatedWrites {
  private readonly answers = new Map<string, Promise<Answer>>()

  /** Carried out, or about to be. */
  knows(call: Call, owner: string): boolean {
    return this.answers.has(idOf(call, owner))
  }

  /** A write belongs to its `owner`, who may come back with a newer token. */
  async pass(call: Call, owner: string, carryOut: () => Promise<Answer>): Promise<Answer> {
    const key = call.headers['idempotency-key']
    if (!key || call.method === 'GET') return carryOut()
    const id = idOf(call, owner)
    const earlier = this.answers.get(id)
    if (earlier) return earlier
    const running = carryOut()
    this.answers.set(id, running)
    const forget = () => this.answers.delete(id)
    running.then((answer) => succeeded(answer) || forget(), forget)
    if (this.answers.size > KEPT) this.answers.delete(this.answers.keys().next().value!)
    return running
  }
}

const idOf = ({ method, url, headers }: Call, owner: string) =>
  [owner, method, url.pathname, headers['idempotency-key']].join('\n')

function succeeded({ status = 200, body }: Answer): boolean {
  const results = Array.isArray(body) ? body : [body]
  return status < 300 && !results.some((result) => Object(result).errors)
}
