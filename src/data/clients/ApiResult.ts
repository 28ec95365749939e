/** What every call of the REST and query APIs resolves to; none of them throws. */
export type ApiResult<Body = unknown> =
  { success: true; status: number; body: Body; error?: undefined; isUnanswered?: undefined } | Failure<null>

export interface Failure<Body> {
  success: false
  status: number
  body: Body
  error: unknown
  /** The server may have carried it out all the same. Where this is not told, the status and the error say so. */
  isUnanswered?: true
}

/** Nothing was sent, or the session that asked is over. */
export const NOT_SENT = 418

export const success = <Body>(body: Body) => ({ success: true as const, status: 200, body })

export const failed = (status: number, error: unknown): ApiResult<never> => ({
  success: false,
  status,
  error,
  body: null,
})
