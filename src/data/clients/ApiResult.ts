/** What every call of the REST and query APIs resolves to; none of them throws. */
export type ApiResult<Body = unknown> =
  | { success: true; status: number; body: Body; error?: undefined }
  | { success: false; status: number; body: null; error: unknown }

/** Nothing was sent, or the session that asked is over. */
export const NOT_SENT = 418
