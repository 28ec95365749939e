import { RouteStore } from '#/state/navigation/RouteStore'
import { AppStore } from '#/state/stores/AppStore'
import { DialogStore } from '#/state/stores/DialogStore'
import { errorText } from '#/util/errorText'
import type { ApiResult } from '#/data/clients/ApiResult'
import { getAuthClient } from '#/data/clients/clients'
import { reportApiError } from '#/data/clients/reportApiError'
import { t } from '#/foundation/texts/translator'
import { clientMeta } from '../clientMeta'
import { endSession } from '../endSession'
import { toSessionUser, type LoginAnswer } from '../loginAnswer'
import { setUserFromLoginResponse } from '../serviceToken'
import { startSession } from '../startSession'
import { watchForeground } from './foreground'
import { rememberLogin, type LoginInput } from './rememberedLogin'

type Answer = ApiResult<{ data: LoginAnswer }>

/** Opens a dialog that names the first of these fields that is empty. */
export function hasEmptyField(
  fields: Partial<Record<'login_id' | 'username' | 'password', string>>,
): boolean {
  const titles = {
    login_id: 'login.error.required.loginId',
    username: 'login.error.required.username',
    password: 'login.error.required.password',
  }
  const empty = (Object.keys(titles) as (keyof typeof titles)[]).find((name) => fields[name] === '')
  if (empty) void DialogStore.open({ title: titles[empty] })
  return !!empty
}

export async function login({ region, ...input }: LoginInput): Promise<void> {
  const { login_id, username, password } = input
  if (hasEmptyField({ login_id, username, password })) return
  await AppStore.setRegion(region)
  await AppStore.device.ready
  const answer: Answer = await getAuthClient().post(
    '/login',
    {
      login_id: login_id.trim(),
      username: username.trim(),
      password,
      user_type: 'groundtally',
      meta: clientMeta(),
    },
    false,
  )
  if (!answer.success) return reportRefusedLogin(answer.error)
  if (!(await openSession(answer.body.data, region))) return
  await rememberLogin({ region, ...input })
  RouteStore.popToRoot('/')
}

/** The user reads the server's own words, if it has any. */
export function reportRefusedLogin(error: unknown): void {
  const text = typeof error === 'object' && error ? errorText(error) : ''
  const hasWords = text && text !== 'Error' && text !== 'Failed to fetch'
  reportFailedLogin(error, hasWords ? text : undefined)
}

export function reportFailedLogin(error: unknown, message = t('login.fail')): void {
  void reportApiError({ error, message, showRawError: true })
}

/** The way from an answer of the auth API into the app; false when its token was none, which the user has read. */
export async function openSession(data: LoginAnswer, region: string): Promise<boolean> {
  const user = toSessionUser(data.user)
  // Perhaps another user's.
  if (AppStore.isLoggedIn) await endSession('refused')
  if (!(await setUserFromLoginResponse(data))) return false
  await AppStore.setRegion(region)
  await startSession({
    tenantId: user.tenant_id,
    userId: user.user_id,
    region,
    tenantAddedAt: user.tenant_added_at,
    loadUser: async () => user,
  })
  watchForeground()
  return true
}
