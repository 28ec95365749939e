import { RouteStore } from '#/state/navigation/RouteStore'
import { inThisSession } from '#/state/session'
import { AppStore } from '#/state/stores/AppStore'
import { DialogStore } from '#/state/stores/DialogStore'
import { errorText } from '#/util/errorText'
import { repeatable } from '#/data/clients/ApiClient'
import { getAuthClient } from '#/data/clients/clients'
import { reportApiError } from '#/data/clients/reportApiError'
import { t } from '#/foundation/texts/translator'
import { clientMeta } from '../clientMeta'
import { signOut } from '../identity/signOut'
import { readLoginAnswer, toSessionUser, type LoginAnswer } from '../loginAnswer'
import { setUserFromLoginResponse } from '../serviceToken'
import { makeWay } from '../tearDown'
import { startKnownSession } from './legacySession'
import { rememberLogin, type LoginInput } from './rememberedLogin'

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
  const { user } = AppStore
  const answer = await getAuthClient().post(
    '/login',
    {
      login_id: login_id.trim(),
      username: username.trim(),
      password,
      user_type: 'groundtally',
      meta: clientMeta(),
    },
    false,
    undefined,
    repeatable,
  )
  if (!answer.success) return void reportRefusedLogin(answer.error)
  // Somebody has come in by another way meanwhile.
  if (AppStore.user && AppStore.user !== user) return
  await openSession(readLogin(answer.body), region)
  await rememberLogin({ region, ...input })
  RouteStore.popToRoot('/')
}

/** The user reads the server's own words, if it has any; done when they have. */
export function reportRefusedLogin(error: unknown): Promise<unknown> {
  const text = typeof error === 'object' && error ? errorText(error) : ''
  const hasWords = text && text !== 'Error' && text !== 'Failed to fetch'
  return reportFailedLogin(error, hasWords ? text : undefined)
}

export const reportFailedLogin = (error: unknown, message = t('login.fail')): Promise<unknown> =>
  reportApiError({ error, message, showRawError: true })

export function readLogin(answer: unknown): LoginAnswer {
  const data = readLoginAnswer(answer)
  if (!data) throw new Error('The answer signs nobody in')
  return data
}

/** The way from a login into the app. Whoever was here before may also have signed in at the identity server. */
export async function openSession(data: LoginAnswer, region: string, isByLink = false): Promise<void> {
  await signOut(makeWay)
  await enter(data, region, isByLink)
}

async function enter(data: LoginAnswer, region: string, isByLink: boolean): Promise<void> {
  const here = inThisSession()
  const user = { ...toSessionUser(data.user), isByLink }
  setUserFromLoginResponse(data)
  await here(AppStore.setRegion(region))
  await here(startKnownSession(user, region))
}
