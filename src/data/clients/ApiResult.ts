import { SessionOver } from '#/state/session'

/** What every call of the REST and query APIs resolves to; none of them throws. */
export type ApiResult<Body = unknown> =
  | { success: true; status: number; body: Body; error?: undefined }
  | { success: false; status: number; body: null; error: unknown }

/** Nothing was sent, or the session that asked is over. */
export const NOT_SENT = 418

export const success = <Body>(body: Body) => ({ success: true as const, status: 200, body })

/** The user who asked has gone: there is nobody to tell why. */
export const notSent: ApiResult<never> = {
  success: false,
  status: NOT_SENT,
  body: null,
  error: new SessionOver(),
}
