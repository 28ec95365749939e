import { when } from 'mobx'
import { AppStore } from '#/app/stores/AppStore'

let check: () => Promise<unknown> = async () => undefined

/** The session code, which itself needs the clients, registers here how a token is checked and renewed. */
export function setTokenCheck(validate: () => Promise<unknown>): void {
  check = validate
}

/** The service token for a request of this session; none when the session ended while the request was waiting. */
export async function sessionToken(session = AppStore.session): Promise<string | undefined> {
  await check()
  await when(() => !!AppStore.token || AppStore.session !== session)
  return AppStore.session === session ? AppStore.rawToken : undefined
}
