/*
 * Sends GraphQL requests as a JSON array in one POST and gives each caller the answer at the same
 * place in the array that comes back. The first request in an empty queue starts a short timer,
 * and when it fires the whole queue leaves together; a request with its own key, token or offset
 * goes out at once. The query method then turns an answer with errors into a failure that may keep
 * part of the data. Mutations take the same way, but only on a client made for them.
 */
import { AppStore } from '#/state/stores/AppStore'
import { ApiClient, timezoneOffset, type FetchOptions, type WriteOptions } from './ApiClient'
import type { ApiResult, Failure } from './ApiResult'
import { saysDone } from './saysDone'
import { reportApiError } from './reportApiError'
import type { EndpointKey } from '../endpoints/endpoints'

export interface GraphQLRequest {
  query: string
  variables?: Record<string, unknown>
}

/** A function is called when the batch is sent. */
type Payload = GraphQLRequest | (() => GraphQLRequest)

interface GraphQLAnswer<Data> {
  data?: Data | null
  errors?: { message: string }[]
}

/** An answer with errors is no success, but may still carry a part of the data. */
export type QueryResult<Data> = ApiResult<Data> | Failure<Data | null>

interface Queued {
  payload: Payload
  fetchOptions?: FetchOptions
  shouldReportError: boolean
  resolve(result: ApiResult<unknown>): void
}

/**
 * In milliseconds: long enough for all calls made in the same turn to join.
 */
const BATCH_WINDOW = 1

const read = (payload: Payload) => (typeof payload === 'function' ? payload() : payload)

/** The older GraphQL API: requests made at the same time go out together, and each caller gets its own answer. */
export class GraphQLBatchClient extends ApiClient {
  private requestQueue: Queued[] = []
  private timerId: ReturnType<typeof setTimeout> | undefined

  constructor(
    endpoint: EndpointKey = 'personal',
    private readonly hasMutations = false,
  ) {
    // Every batch carries the session's token, and its address gets the current time so that no
    // cache answers it.
    super(endpoint, true, true)
  }

  /** Never fails. */
  async query<Data>(
    payload: Payload,
    showDialog = true,
    fetchOptions?: FetchOptions,
  ): Promise<QueryResult<Data>> {
    const result = await this.queueRequest<GraphQLAnswer<Data>>(payload, fetchOptions, showDialog)
    // The exchange itself failed, and ApiClient has already seen to the report.
    if (!result.success) return result
    const { data, errors } = result.body ?? {}
    if (data && !errors) return { ...result, body: data }
    // An empty list of errors leads here too; the generated error then takes its place in the
    // result.
    const error = generateQueryError(errors)
    void reportApiError({ error, showDialog, logPayload: { ...describe(payload), errors } })
    // The status is made up, as the exchange went well. When the data of a mutation says it was
    // done, the mark warns the caller not to take this failure as proof that nothing was written.
    return {
      success: false,
      status: 500,
      error: errors?.length ? errors : error,
      body: data ?? null,
      ...(this.hasMutations && saysDone(data) && { isUnanswered: true }),
    }
  }

  async mutation<Data>(payload: Payload, showDialog: boolean, fetchOptions: WriteOptions) {
    if (!this.hasMutations)
      throw new Error('Attempted to send a mutation to an endpoint without mutations...')
    return this.query<Data>(payload, showDialog, fetchOptions)
  }

  queueRequest<Answer>(
    payload: Payload,
    fetchOptions?: FetchOptions,
    shouldReportError = true,
  ): Promise<ApiResult<Answer | null>> {
    return new Promise((resolve) => {
      const queued = { payload, fetchOptions, shouldReportError, resolve } as Queued
      // Their headers are for one request, so that one travels alone.
      if (fetchOptions?.idempotencyKey || fetchOptions?.token || fetchOptions?.utcOffset !== undefined)
        return void this.send([queued])
      this.requestQueue.push(queued)
      if (!this.timerId) this.timerId = setTimeout(() => this.sendQueue(), BATCH_WINDOW)
    })
  }

  private sendQueue() {
    // Cleared so that the next request starts a new timer. The splice empties the queue, so
    // requests made while this batch is on its way form another one.
    this.timerId = undefined
    void this.send(this.requestQueue.splice(0))
  }

  private async send(batch: Queued[]): Promise<void> {
    const [first] = batch
    if (!first) return
    const result = await this.request({
      method: 'POST',
      isWrite: this.hasMutations,
      // Called again at each attempt, so a retry carries the values of that moment.
      payload: () =>
        batch.map(({ payload }) => {
          const { query, variables } = read(payload)
          return { query, variables }
        }),
      headers: {
        'Groundtally-Version': AppStore.device.gt1Version,
        ...timezoneOffset(first.fetchOptions),
      },
      fetchOptions: first.fetchOptions,
      shouldReportError: first.shouldReportError,
    })
    // Matched by position alone. With three requests and two answers the third caller gets null,
    // which query reports as a failure.
    const answers = result.success && Array.isArray(result.body) ? result.body : []
    batch.forEach(({ resolve }, i) =>
      resolve(result.success ? { ...result, body: answers[i] ?? null } : result),
    )
  }
}

function generateQueryError(errors: { message: string }[] | undefined): Error {
  return new Error(errors?.[0]?.message ?? 'Graphql client recieved false data')
}

/** For the log: the values of a request can be secrets. */
function describe(payload: Payload) {
  // A payload function is called once more just for the log, and its failure must not hide the
  // error being reported.
  try {
    const { query, variables } = read(payload)
    return {
      operation: /\b(?:query|mutation)\s+(\w+)/.exec(query)?.[1],
      variables: Object.keys(variables ?? {}),
    }
  } catch (error) {
    return { operation: `Could not unthunk: ${String(error)}` }
  }
}

export const standardClient = new GraphQLBatchClient('standard')
export const personalClient = new GraphQLBatchClient('personal')
/**
 * Its requests count as writes. On the two clients above a POST counts as a read, so it gets no
 * write key and may be retried.
 */
export const mutationClient = new GraphQLBatchClient('mutation', true)
