import { action } from 'mobx'
import { RouteStore } from '#/state/navigation/RouteStore'
import { AppStore, type ServiceTokenPayload } from '#/state/stores/AppStore'
import { readJwtPayload } from '#/util/jwt'
import { learnServerTime, serverNow } from '#/util/serverTime'
import { getAuthClient } from '#/data/clients/clients'
import { reportUnhandledError } from '#/data/clients/reportApiError'
import { setTokenCheck } from '#/data/clients/sessionToken'
import { t } from '#/foundation/texts/translator'
import { OfflineStore } from '#/offline/OfflineStore'
import { storageService } from '#/offline/storageService'
import { clientMeta } from './clientMeta'
import { endSession } from './endSession'
import { toSessionUser, type LoginAnswer } from './loginAnswer'
import { armTokenRefresh, REFRESH_MARGIN } from './tokenRefreshTimer'

type Payload = ServiceTokenPayload | undefined

/** The token to work with: the held or the stored one, renewed near its end. Nothing when there is none. */
export async function validateJwt(force = false): Promise<Payload> {
  await AppStore.device.ready
  const token = AppStore.rawToken ?? (await storageService.getItem('jwt'))
  if (!token) return fail('No JWT found.')
  if (!token.split('.')[1]) return fail('Invalid JWT found.')
  let payload: ServiceTokenPayload
  try {
    payload = readJwtPayload<ServiceTokenPayload>(token)
  } catch {
    return fail('Invalid JWT payload found.')
  }
  // A token that can't be renewed now serves on.
  await updateToken(token)
  const refreshTime = (toMilliseconds(payload.exp) ?? 0) - REFRESH_MARGIN
  if ((force || !OfflineStore.isOffline) && serverNow() > refreshTime) return refreshToken(token)
  scheduleTokenRefresh(payload.exp)
  return payload
}

setTokenCheck(validateJwt)

function fail(message: string): undefined {
  if (RouteStore.isOnLoginScreen) return
  console.error(message)
  void endSession('refused')
}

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

async function exchange(token: string): Promise<Payload> {
  const { session } = AppStore
  await AppStore.device.ready
  const answer = await getAuthClient().post<{ data: LoginAnswer }>(
    '/refresh',
    { token, meta: clientMeta() },
    false,
  )
  if (AppStore.session !== session) return undefined
  if (answer.success) return setUserFromLoginResponse(answer.body.data)
  // Anything else says nothing about the token, which is tried again at the next request.
  if ([401, 403].includes(answer.status)) void endSession('refused')
  return undefined
}

/** Installs the user and the token that the auth API gave out. */
export async function setUserFromLoginResponse(data: LoginAnswer): Promise<Payload> {
  learnServerTime(data.token)
  AppStore.user = toSessionUser(data.user)
  const payload = await updateToken(data.token)
  scheduleTokenRefresh(payload?.exp)
  return payload
}

export async function updateToken(rawToken: string): Promise<Payload> {
  try {
    AppStore.rawToken = rawToken
    return AppStore.token
  } catch (error) {
    await reportUnhandledError({ error, message: t('login.expired.generic') })
    void endSession('refused')
    return undefined
  }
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
