import { when } from 'mobx'
import { AppStore } from '#/state/stores/AppStore'
import { serverNow } from '#/util/serverTime'

let check: () => Promise<unknown> = async () => undefined

/** The session code, which itself needs the clients, registers here how a token is checked and renewed. */
export function setTokenCheck(validate: () => Promise<unknown>): void {
  check = validate
}

/** Whoever asked is no longer signed in: nothing may be sent in another's name. */
export class SessionOver extends Error {
  constructor() {
    super('The session has ended')
  }
}

/** Gives a check that fails as soon as the session in which it was made is over. */
export function inThisSession(): () => void {
  const { session } = AppStore
  return () => {
    if (AppStore.session !== session) throw new SessionOver()
  }
}

/**
 * The service token for a request that began in this session. Fails with `SessionOver`, or as a lost connection does
 * when the token has run out and can't be renewed now: sent all the same, the server would refuse the request for good.
 */
export async function sessionToken(session = AppStore.session): Promise<string> {
  await check()
  await when(() => !!AppStore.token || AppStore.session !== session)
  if (AppStore.session !== session || !AppStore.rawToken) throw new SessionOver()
  if (Number(AppStore.token?.exp) * 1000 < serverNow())
    throw new TypeError('Failed to fetch', { cause: 'The service token could not be renewed' })
  return AppStore.rawToken
}
