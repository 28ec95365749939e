import { action } from 'mobx'
import { whileSessionLasts } from '#/state/session'
import { AppStore, type ServiceTokenPayload } from '#/state/stores/AppStore'
import { learnServerTime, serverNow } from '#/util/serverTime'
import { repeatable } from '#/data/clients/ApiClient'
import { getAuthClient } from '#/data/clients/clients'
import { setTokenKeeper } from '#/data/clients/sessionToken'
import { OfflineStore } from '#/offline/OfflineStore'
import { clientMeta } from './clientMeta'
import { endSession } from './endSession'
import { readLoginAnswer, toSessionUser, type LoginAnswer } from './loginAnswer'
import { armTokenRefresh, REFRESH_MARGIN } from './tokenRefreshTimer'

type Payload = ServiceTokenPayload | undefined

/** A request may be as long on its way: with less before its end a token is not sent out any more. */
const ENOUGH = 60_000

/** The token to work with, renewed near its end. Nothing when there is none. */
export async function validateJwt(): Promise<Payload> {
  await AppStore.device.ready
  const { rawToken, token } = AppStore
  if (!token) return undefined
  const left = (toMilliseconds(token.exp) ?? 0) - serverNow()
  if (left >= REFRESH_MARGIN || OfflineStore.isOffline) {
    scheduleTokenRefresh(token.exp)
    return token
  }
  const renewed = refreshToken(rawToken)
  // Nobody waits for the next token while this one serves.
  return left > ENOUGH ? token : renewed
}

setTokenKeeper({
  check: validateJwt,
  renew: (refused) => refused === AppStore.rawToken && refreshToken(refused),
})

/** One refresh at a time: whoever comes meanwhile gets its outcome. */
export async function refreshToken(token: string | undefined): Promise<Payload> {
  if (!token) return undefined
  const running = (AppStore.tokenRefreshPromise as Promise<Payload> | undefined) ?? exchange(token)
  keepRunning(running)
  try {
    return await running
  } finally {
    if (AppStore.tokenRefreshPromise === running) keepRunning(undefined)
  }
}

const keepRunning = action((refresh: Promise<Payload> | undefined) => {
  AppStore.tokenRefreshPromise = refresh
})

let newToken: Promise<unknown> = Promise.resolve()

/** A check of the sign-in is on its way, and with it another token: the refusal of the old one then ends nothing. */
export function expectToken(check: Promise<unknown>): void {
  newToken = check.catch(() => undefined)
}

const exchange = (token: string): Promise<Payload> =>
  whileSessionLasts(async (here) => {
    await here(AppStore.device.ready)
    const answer = await here(
      getAuthClient().post('/refresh', { token, meta: clientMeta() }, false, undefined, repeatable),
    )
    // Anything but a token or a refusal says nothing about this one, which is tried again at the next request.
    if (answer.success) return setUserFromLoginResponse(readLoginAnswer(answer.body))
    if (![401, 403].includes(answer.status)) return undefined
    await here(newToken)
    if (AppStore.rawToken !== token) return AppStore.token
    void endSession('refused')
    return undefined
  })

/** Makes the user and the token that the auth API gave out the current ones. */
export function setUserFromLoginResponse(data: LoginAnswer | undefined): Payload {
  if (!data) return undefined
  learnServerTime(data.token)
  AppStore.user = { ...toSessionUser(data.user), isByLink: AppStore.user?.isByLink }
  return installServiceToken(data.token)
}

/** Makes a service token the current one; fails when it is none. */
export function installServiceToken(rawToken: string): Payload {
  AppStore.rawToken = rawToken
  scheduleTokenRefresh(AppStore.token?.exp)
  return AppStore.token
}

const toMilliseconds = (exp: unknown): number | undefined => {
  if (!Number.isFinite(exp)) return undefined
  // Some tokens count in milliseconds.
  return Number(exp) < 1e11 ? Number(exp) * 1000 : Number(exp)
}

export function scheduleTokenRefresh(exp: unknown): void {
  armTokenRefresh(toMilliseconds(exp), async () => {
    await AppStore.device.ready
    if (!OfflineStore.isOffline) await refreshToken(AppStore.rawToken)
  })
}
