import { inThisSession, SessionOver, type Here } from '#/state/session'
import { AppStore } from '#/state/stores/AppStore'
import { serverNow } from '#/util/serverTime'

let check: () => Promise<unknown> = async () => undefined

/** The session code, which itself needs the clients, registers here how a token is checked and renewed. */
export function setTokenCheck(validate: () => Promise<unknown>): void {
  check = validate
}

/**
 * The service token for a request that began in this session. Fails with `SessionOver`, also when nobody is signed in, or
 * as a lost connection does when the token has run out and can't be renewed now: sent all the same, the server would
 * refuse the request for good.
 */
export async function sessionToken(here: Here = inThisSession()): Promise<string> {
  await here(check())
  if (!AppStore.rawToken) throw new SessionOver()
  if (Number(AppStore.token?.exp) * 1000 < serverNow())
    throw new TypeError('Failed to fetch', { cause: 'The service token could not be renewed' })
  return AppStore.rawToken
}
