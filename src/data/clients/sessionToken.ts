import { inThisSession, SessionOver, type Here } from '#/state/session'
import { AppStore } from '#/state/stores/AppStore'
import { noteThrough } from '#/offline/nextChance'
import { serverNow } from '#/util/serverTime'

interface TokenKeeper {
  /** Renews the held token when it is due. */
  check(): Promise<unknown>
  /** Renews it if it is this one. */
  renew(refused: string): unknown
}

let keeper: TokenKeeper = { check: async () => undefined, renew: () => undefined }

/** The session code, which itself needs the clients, registers here how a token is checked and renewed. */
export function setTokenKeeper(given: TokenKeeper): void {
  keeper = given
}

interface AnswerError {
  message?: string
  extensions?: { code?: unknown }
}

/** In the place of the status 401, among the errors of a good answer. */
export const tellsOfExpiry = (error: AnswerError | null): boolean =>
  error?.message === 'Expired token' || error?.extensions?.code === 'UNAUTHENTICATED'

/**
 * Told of each answer of a server: the connection carries something. It may refuse a token that is good by the device's clock:
 * what is sent again then gets another one.
 */
export function noteAnswer(token: string, status: number, errors: readonly AnswerError[] = []): void {
  if (status < 500) noteThrough()
  if (status === 401 || errors.some(tellsOfExpiry)) keeper.renew(token)
}

/**
 * The service token for a request that began in this session. Fails with `SessionOver`, also when nobody is signed in, or
 * as a lost connection does when the token has run out and can't be renewed now: sent all the same, the server would
 * refuse the request for good.
 */
export async function sessionToken(here: Here = inThisSession()): Promise<string> {
  await here(keeper.check())
  if (!AppStore.rawToken) throw new SessionOver()
  if (Number(AppStore.token?.exp) * 1000 < serverNow())
    throw new TypeError('Failed to fetch', { cause: 'The service token could not be renewed' })
  return AppStore.rawToken
}
