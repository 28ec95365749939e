/** What every call of the REST and query APIs resolves to; none of them throws. */
export type ApiResult<Body = unknown> =
  | { success: true; status: number; body: Body; error?: undefined }
  | { success: false; status: number; body: null; error: unknown }

/** Nothing was sent, or the session that asked is over. */
export const NOT_SENT = 418

export const success = <Body>(body: Body) => ({ success: true as const, status: 200, body })

export const failed = (status: number, error: unknown): ApiResult<never> => ({
  success: false,
  status,
  error,
  body: null,
})
