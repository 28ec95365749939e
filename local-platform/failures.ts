import { setTimeout as wait } from 'node:timers/promises'
import type { Answer } from './http'

/** What shall go wrong, and for whom: every field that is told must fit the request. */
export interface Failure {
  /** The name of a GraphQL operation, e.g. "saveSiteDiary". */
  operation?: string
  /** A part of the path, e.g. "/login/refresh" or "/storage/". */
  path?: string
  method?: string
  /**
   * Refuses with this status and `{ message }`, or with `body` when it is told. Nothing is carried out. What was carried
   * out before under the same `Idempotency-Key` is not refused any more, it can only fail to be answered.
   */
  status?: number
  message?: string
  /** Without a status it is carried out, and this is all that its answer says. */
  body?: unknown
  /** Carries the operation out and puts GraphQL errors with these messages beside its data. */
  errors?: string[]
  /** With `errors`: the data go missing. */
  withoutData?: boolean
  /** Milliseconds before anything else happens. */
  delay?: number
  /** "unsent": the connection breaks before anything is carried out; "lost": after it. */
  noAnswer?: 'unsent' | 'lost'
  /** For how many requests; until the next reset when not told. */
  times?: number
}

export interface Target {
  method: string
  path: string
  operations: string[]
  isCarriedOut?: boolean
}

const isRefusal = ({ status = 500 }: Failure) => status < 500 && status !== 401

const PAGE = { 'Content-Type': 'text/html' }

/** Ends the connection in place of an answer. */
export const NO_ANSWER = Symbol('no answer')

export class FailureSwitches {
  private switches: Failure[] = []
  private day = new AbortController()

  add(failure: Failure) {
    this.switches.push({ ...failure })
  }

  clear() {
    this.switches = []
  }

  /** Requests that still wait belong to the day before: they get no answer, and write nothing into the new one. */
  beginDay() {
    this.clear()
    this.day.abort()
    this.day = new AbortController()
  }

  /** Every request passes here; `carryOut` is what would happen without any failure. */
  async pass(target: Target, carryOut: () => Promise<Answer>): Promise<Answer | typeof NO_ANSWER> {
    const { failure, instead } = await this.begin(target)
    if (instead) return instead
    const answer = await carryOut()
    if (!failure) return answer
    if (failure.noAnswer === 'lost') return NO_ANSWER
    if (failure.body !== undefined) return { ...answer, body: failure.body }
    return failure.errors ? { ...answer, body: withErrors(answer.body, target, failure) } : answer
  }

  /** The part before anything is carried out; `instead` is the answer when nothing shall be. */
  async begin(target: Target): Promise<{ failure?: Failure; instead?: Answer | typeof NO_ANSWER }> {
    const failure = this.take(target)
    const { signal } = this.day
    if (failure?.delay) await wait(failure.delay, undefined, { signal }).catch(() => undefined)
    if (signal.aborted || failure?.noAnswer === 'unsent') return { instead: NO_ANSWER }
    if (!failure?.status) return { failure }
    const message = failure.message ?? 'Refused by a failure switch'
    const body = failure.body ?? { message }
    const isPage = typeof body === 'string' && body.startsWith('<')
    return { instead: { status: failure.status, headers: isPage ? PAGE : undefined, body } }
  }

  private take(target: Target): Failure | undefined {
    const found = this.switches.find(
      ({ operation, path, method, ...failure }) =>
        !(target.isCarriedOut && isRefusal(failure)) &&
        (!operation || target.operations.includes(operation)) &&
        (!path || target.path.includes(path)) &&
        (!method || method === target.method),
    )
    if (found?.times !== undefined && --found.times <= 0)
      this.switches.splice(this.switches.indexOf(found), 1)
    return found
  }
}

/** In a batch only the operations that are meant fail. */
function withErrors(body: unknown, target: Target, failure: Failure): unknown {
  const errors = failure.errors?.map((message) => ({ message }))
  const spoil = (result: object) => ({ ...result, ...(failure.withoutData && { data: null }), errors })
  if (!Array.isArray(body)) return spoil(Object(body))
  return body.map((result, i) =>
    !failure.operation || target.operations[i] === failure.operation ? spoil(result) : result,
  )
}
