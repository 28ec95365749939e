import { nextMillisId } from '#/app/util/ids'
import { isSuccessStatus } from '#/app/settings/statuses'
import { AppStore } from '#/app/stores/AppStore'
import { t } from '#/foundation/texts/translator'
import { showOfflineRequestError } from '#/offline/offlineToast'
import { OfflineStore } from '#/offline/OfflineStore'
import { apiEndpoints, type EndpointKey } from '../endpoints/endpoints'
import { NOT_SENT, type ApiResult } from './ApiResult'
import { reportApiError } from './reportApiError'
import { sessionToken } from './sessionToken'

export type Headers = Record<string, string>

export interface FetchOptions {
  /** Up to three further attempts, 3.33 s, 5 s and 10 s apart. */
  exponentialBackOff?: boolean
  /** Names a write: the server carries it out once, however often it arrives. Queued writes give their queue id. */
  idempotencyKey?: string
}

export interface ApiRequest {
  method: 'GET' | 'PUT' | 'POST' | 'DELETE'
  url?: string
  /** A function is called when the request is sent. */
  payload?: unknown
  headers?: Headers
  shouldReportError?: boolean
  fetchOptions?: FetchOptions
}

interface Attempt {
  address: string
  method: ApiRequest['method']
  headers: Headers
  body?: string
  retries: number
}

const TIME_LIMIT = 60_000
const sessionOver: ApiResult<never> = {
  success: false,
  status: NOT_SENT,
  error: new Error('The session has ended'),
  body: null,
}

/** Only an HTTP-like number counts: a record's own `status` or `code` says nothing about the request. */
function ownCode(body: unknown): number | undefined {
  if (typeof body !== 'object' || body === null || Array.isArray(body)) return undefined
  const { code, status } = body as { code?: unknown; status?: unknown }
  return [code, status].find(
    (value): value is number => Number.isInteger(value) && Number(value) >= 100 && Number(value) <= 599,
  )
}

function parsed(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}

const mayHelpAgain = (status: number) => status === 408 || status === 429 || status >= 500
const seconds = (count: number) => new Promise((resolve) => setTimeout(resolve, count * 1000))

export class ApiClient {
  constructor(
    readonly endpoint: EndpointKey,
    readonly useAppToken = false,
    readonly cacheBust = false,
  ) {}

  async request<Body = unknown>(request: ApiRequest): Promise<ApiResult<Body>> {
    if (OfflineStore.isConnectedToInternet) return this.requestInternal<Body>(request)
    showOfflineRequestError()
    return { success: false, status: NOT_SENT, error: t('offline.requestError'), body: null }
  }

  async requestInternal<Body = unknown>(request: ApiRequest): Promise<ApiResult<Body>> {
    const { method, url = '', payload, shouldReportError = true, fetchOptions = {} } = request
    const session = AppStore.session
    const address = `${await this.getBaseUrl()}${url && !url.startsWith('/') ? '/' : ''}${url}`
    try {
      const headers: Headers = { Accept: 'application/json', 'Content-Type': 'application/json' }
      if (method !== 'GET') headers['Idempotency-Key'] = fetchOptions.idempotencyKey ?? newWriteKey()
      Object.assign(headers, request.headers)
      if (this.useAppToken) {
        const token = await sessionToken(session)
        if (!token) return sessionOver
        headers.Authorization = `Bearer ${token}`
      }
      if (this.endpoint === 'command') headers['Timezone-Offset'] = String(new Date().getTimezoneOffset())

      const value: unknown = typeof payload === 'function' ? payload() : payload
      const { result, silent } = await this.fetch({
        address,
        method,
        headers,
        body: value === undefined ? undefined : JSON.stringify(value),
        retries: fetchOptions.exponentialBackOff ? 3 : 0,
      })
      if (AppStore.session !== session) return sessionOver
      if (!result.success && !silent && shouldReportError) report(address, result.status, result.error)
      return result as ApiResult<Body>
    } catch (error) {
      if (AppStore.session !== session) return sessionOver
      report(address, -1, error)
      return { success: false, status: NOT_SENT, error, body: null }
    }
  }

  /** One exchange with its retries. `silent`: the server refused without a word, so there is nothing to show. */
  async fetch(attempt: Attempt): Promise<{ result: ApiResult; silent?: boolean }> {
    const { address, method, headers, body, retries } = attempt
    const answer = await fetch(this.cacheBust ? `${address}?_=${Date.now()}` : address, {
      method,
      headers,
      body,
      signal: AbortSignal.timeout(TIME_LIMIT),
    }).then(
      async (response) => ({ response, body: parsed(await response.text()) }),
      (cause: unknown) => ({ response: undefined, cause }),
    )
    if (!answer.response) {
      if (retries) return this.again(attempt)
      // Each browser words a lost connection in its own way; this is the text that the reports know.
      const error = new TypeError('Failed to fetch', { cause: answer.cause })
      return { result: { success: false, status: 500, error, body: null } }
    }
    const http = answer.response.status
    const status = isSuccessStatus(http) ? (ownCode(answer.body) ?? http) : http
    if (isSuccessStatus(status)) return { result: { success: true, status, body: answer.body } }
    if (retries && mayHelpAgain(status)) return this.again(attempt)
    const silent = answer.body === '' || answer.body === null
    const error = silent ? new Error(`The server answered with status ${status}`) : answer.body
    return { result: { success: false, status, error, body: null }, silent }
  }

  async getBaseUrl(): Promise<string> {
    await AppStore.device.ready
    return apiEndpoints[this.endpoint](AppStore.region)
  }

  private async again(attempt: Attempt) {
    await seconds(10 / attempt.retries)
    return this.fetch({ ...attempt, retries: attempt.retries - 1 })
  }
}

const device = Math.random().toString(36).slice(2)
const newWriteKey = () => `${device}-${nextMillisId()}`

function report(address: string, status: number, value: unknown) {
  const body = value instanceof Error ? String(value) : JSON.stringify(value)
  const error = new Error(`API Request Error for ${address}.\nReceived status ${status}.\nBody: ${body}`)
  void reportApiError({ error, message: value })
}
