import { askServer } from '#/device/askServer'
import { isSuccessStatus } from '#/state/settings/statuses'
import { beforeSignIn, inThisSession, SessionOver, type Here } from '#/state/session'
import { AppStore } from '#/state/stores/AppStore'
import { nextMillisId } from '#/util/ids'
import { t } from '#/foundation/texts/translator'
import { showOfflineRequestError } from '../reading/showOfflineRequestError'
import { OfflineStore } from '#/offline/OfflineStore'
import { apiEndpoints, type EndpointKey, takesWriteKeys } from '../endpoints/endpoints'
import { failed, NOT_SENT, type ApiResult } from './ApiResult'
import { idsAsNumbers } from './idsAsNumbers'
import { fetchRead } from './fetchRead'
import { withSecondTry } from './patience'
import { reportApiError } from './reportApiError'
import { noteAnswer, sessionToken } from './sessionToken'
import { wait } from '#/util/wait'

export type Headers = Record<string, string>

export interface FetchOptions {
  /** Up to three further attempts, 3.33 s, 5 s and 10 s apart. */
  exponentialBackOff?: boolean
  /** Names a write: the server carries it out once, however often it arrives. Queued writes give their queue id. */
  idempotencyKey?: string
  /** In which the date-times without an offset are meant, in minutes; the device's of this moment when not told. */
  utcOffset?: number
  /** Somebody else tells the user of a failure. */
  isQuiet?: boolean
  /** Which failures the user is told of at all; of the others somebody finds out more first. */
  isReported?(failure: ApiResult): boolean
  /** Of a user who has gone, for the farewell to the servers. All other requests carry the running session's. */
  token?: string
}

declare const handedOut: unique symbol

/** One try of a write that the server shall carry out once. Only `sendOnce` hands it out. */
export interface Once extends FetchOptions {
  idempotencyKey: string
  readonly [handedOut]: true
}

/** Carried out twice, the write comes to the same: a status, an address for a file, a preview. */
export interface Repeatable extends FetchOptions {
  isRepeatable: true
  /** Before it goes out once more its caller looks at what others have done. */
  looksFirst?: true
}
export const repeatable: Repeatable = { isRepeatable: true }
/** For what `decideAgain` decides. */
export const decided: Repeatable = { isRepeatable: true, looksFirst: true }

/** Nothing that people make goes out in any other way. */
export type WriteOptions = Once | Repeatable

export interface ApiRequest {
  method: 'GET' | 'PUT' | 'POST' | 'DELETE'
  url?: string
  /** A function is called when the request is sent. */
  payload?: unknown
  headers?: Headers
  shouldReportError?: boolean
  fetchOptions?: FetchOptions
  /** Changes something on the server; all but GET do when not told. */
  isWrite?: boolean
}

interface Attempt {
  address: string
  method: ApiRequest['method']
  headers: Headers
  payload: unknown
  isWrite: boolean
  retries: number
  token?: string
  here: Here
}

interface Outcome {
  result: ApiResult
  /** The server refused without a word: there is nothing to show. */
  silent?: boolean
}

/** Counted as browsers do: west of Greenwich it is more than 0. */
export const timezoneOffset = ({ utcOffset }: FetchOptions = {}): Headers => ({
  'Timezone-Offset': String(utcOffset === undefined ? new Date().getTimezoneOffset() : 0 - utcOffset),
})

const TIME_LIMIT = 60_000

export class ApiClient {
  constructor(
    readonly endpoint: EndpointKey,
    readonly useAppToken = false,
    readonly cacheBust = false,
    /** Only before a sign-in, when the session has no region yet. */
    readonly region?: string,
  ) {}

  async request<Body = unknown>(request: ApiRequest): Promise<ApiResult<Body>> {
    if (OfflineStore.isConnectedToInternet) return this.requestInternal<Body>(request)
    showOfflineRequestError()
    return failed(NOT_SENT, t('offline.requestError'))
  }

  async requestInternal<Body = unknown>(request: ApiRequest): Promise<ApiResult<Body>> {
    const { method, url = '', payload, shouldReportError = true, fetchOptions } = request
    const { isWrite = method !== 'GET' } = request
    const here = this.useAppToken ? inThisSession() : beforeSignIn
    const headers: Headers = {
      Accept: 'application/json',
      'Content-Type': 'application/json',
      ...(isWrite && takesWriteKeys && { 'Idempotency-Key': fetchOptions?.idempotencyKey ?? newWriteKey() }),
      ...(this.endpoint === 'command' && timezoneOffset(fetchOptions)),
      ...request.headers,
    }
    // What may have been carried out is not sent again before somebody has looked.
    const isSafe = !isWrite || takesWriteKeys || method === 'PUT'
    const retries = fetchOptions?.exponentialBackOff && isSafe ? 3 : 0
    let address = url
    try {
      address = (await here(this.getBaseUrl())) + url.replace(/^(?=[^/])/, '/')
      const { token } = fetchOptions ?? {}
      const attempt = { address, method, headers, payload, isWrite, retries, token, here }
      // Under the same name the server carries it out once, and gives the answer that was lost.
      const { isRepeatable, looksFirst } = (fetchOptions ?? {}) as Partial<Repeatable>
      const isNamed = takesWriteKeys && isRepeatable && !looksFirst
      const { result, silent } = await here(
        withSecondTry(
          () => this.fetch(attempt),
          ({ result: { error } }) => !!isNamed && shouldReportError && error instanceof TypeError,
        ),
      )
      const isReported = shouldReportError && (fetchOptions?.isReported?.(result) ?? true)
      if (!result.success && !silent && isReported) report(address, result.status, result.error)
      return result as ApiResult<Body>
    } catch (error) {
      if (!(error instanceof SessionOver)) report(address, -1, error)
      return failed(NOT_SENT, error)
    }
  }

  /** One exchange with its retries. Fails with `SessionOver` when the user who asked has gone. */
  async fetch(attempt: Attempt): Promise<Outcome> {
    const { here, retries } = attempt
    const outcome = await here(this.exchange(attempt))
    const { success, status } = outcome.result
    if (success || !retries || !mayHelpAgain(status)) return outcome
    await here(wait(10_000 / retries))
    return this.fetch({ ...attempt, retries: retries - 1 })
  }

  async getBaseUrl(): Promise<string> {
    await AppStore.device.ready
    return apiEndpoints[this.endpoint](this.region ?? AppStore.region)
  }

  private async exchange(attempt: Attempt): Promise<Outcome> {
    const { address, method, headers, payload, isWrite, token, here } = attempt
    const send = isWrite ? askServer : fetchRead
    let response: Response
    let text: string
    let bearer: string | undefined
    try {
      if (this.useAppToken) bearer = token ?? (await here(sessionToken(here)))
      const body = toBody(payload)
      response = await here(
        send(this.cacheBust ? `${address}?_=${Date.now()}` : address, {
          method,
          headers: { ...headers, ...(bearer && { Authorization: `Bearer ${bearer}` }) },
          body,
          signal: AbortSignal.timeout(TIME_LIMIT),
        }),
      )
      text = await here(response.text())
    } catch (cause) {
      if (cause instanceof SessionOver || cause instanceof UnreadablePayload) throw cause
      // Each browser words a lost connection in its own way; this is the text that the reports know.
      return { result: failed(500, new TypeError('Failed to fetch', { cause })) }
    }
    // Nothing and `null` say the same.
    const answered = parsed(text) ?? ''
    const body = isWrite ? idsAsNumbers(answered) : answered
    const http = response.status
    if (bearer) noteAnswer(bearer, http, errorsIn(body))
    const status = isSuccessStatus(http) ? (ownCode(body) ?? http) : http
    if (isSuccessStatus(status)) return { result: { success: true, status, body } }
    return body
      ? { result: failed(status, body) }
      : { result: failed(status, new Error(`The server answered with status ${status}`)), silent: true }
  }
}

/** Names the writes of this run; another device, or another run, never gives the same name. */
const run = crypto.randomUUID()
const newWriteKey = () => `${run}-${nextMillisId()}`

const mayHelpAgain = (status: number) => status === 408 || status === 429 || status >= 500

class UnreadablePayload extends Error {}

function toBody(payload: unknown): string | undefined {
  try {
    const value: unknown = typeof payload === 'function' ? payload() : payload
    return value === undefined ? undefined : JSON.stringify(value)
  } catch (cause) {
    throw new UnreadablePayload((cause as Error).message, { cause })
  }
}

function parsed(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}

/** Of all answers of a batch. */
const errorsIn = (body: unknown): { message?: string }[] =>
  [body].flat().flatMap((answer) => (Array.isArray(Object(answer).errors) ? Object(answer).errors : []))

/** Only an HTTP-like number counts: a record's own `status` or `code` says nothing about the request. */
function ownCode(body: unknown): number | undefined {
  if (typeof body !== 'object' || body === null || Array.isArray(body)) return undefined
  const { code, status } = body as { code?: unknown; status?: unknown }
  const value = Number(code ?? status)
  const isCode =
    typeof (code ?? status) === 'number' && Number.isInteger(value) && value >= 100 && value <= 599
  return isCode ? value : undefined
}

function report(address: string, status: number, value: unknown) {
  const body = value instanceof Error ? String(value) : JSON.stringify(value)
  const error = new Error(`API Request Error for ${address}.\nReceived status ${status}.\nBody: ${body}`)
  void reportApiError({ error, message: value })
}
