import { beforeEach, expect, test, vi } from 'vitest'
import { translator } from '#/foundation/texts/translator'
import { storageService } from '#/offline/storageService'
import { defaultPlatformSettings, PlatformSettingKey } from '../settings/platformSettings'
import { AppStoreClass } from './AppStore'
import type { SessionUser } from './SessionUser'

const makeToken = (payload: object) =>
  `x.${btoa(JSON.stringify(payload)).replaceAll('+', '-').replaceAll('/', '_').replaceAll('=', '')}.x`

const user = { tenant_id: 'acme', user_id: 7 } as SessionUser

let store: AppStoreClass
beforeEach(() => {
  store = new AppStoreClass()
})

test('a new token replaces the rights of the one before', () => {
  store.rawToken = JSON.stringify(makeToken({ modules: [1, 'apporders'], tags: { team: [3] }, exp: 1 }))
  expect([...store.userAccessRoles]).toEqual(['1', 'apporders'])
  expect([...store.userAccessTags.team]).toEqual(['3'])
  expect(store.rawToken).not.toContain('"')

  store.rawToken = makeToken({ exp: 2, email: 'zoë@x' })
  expect([store.userAccessRoles.size, store.userAccessTags.team.size, store.token?.exp]).toEqual([0, 0, 2])
})

test('a text that is no token changes nothing', () => {
  const token = makeToken({ exp: 1, modules: ['a'] })
  store.rawToken = token
  for (const text of ['', 'x', 'x.!.x', 'x.bnVsbA.x']) {
    expect(() => {
      store.rawToken = text
    }).toThrow()
  }
  expect([store.rawToken, store.token?.exp]).toEqual([token, 1])
})

test('the next start finds the session', async () => {
  store.rawToken = makeToken({ exp: 5, modules: ['a'] })
  store.user = user
  store.platformSettings = { mobile_offline: 1 }
  store.languageBundle = { Timesheet: 'Day Sheet' }
  await store.setRegion('us')
  await vi.waitFor(async () =>
    expect(await storageService.getUserData()).toMatchObject({
      region: 'us',
      jwt: store.rawToken,
      jwt_exp: 5,
      user_access: ['a'],
      user,
      settings: { mobile_offline: 1 },
      language_bundle: { Timesheet: 'Day Sheet' },
    }),
  )
})

test('a switch is on for 1 and "1" alone', () => {
  const names = ['a', 'b', 'c', 'd', 'e', 'f']
  store.platformSettings = { a: 1, b: '1', c: 0, d: 2, e: 'true', f: '' }
  expect(names.filter(store.settingIsTrue)).toEqual(['a', 'b'])
  expect(store.settingIsTrue(PlatformSettingKey.showAllowances)).toBe(true)
  expect(store.settingIsTrue('unknown')).toBe(false)
})

test('a logout forgets the person and keeps the device', async () => {
  store.rawToken = makeToken({ exp: 1, modules: ['a'], tags: { user: [1] } })
  store.user = user
  expect(store.isLoggedIn).toBe(true)
  store.sessionReady = true
  store.platformSettings = { mobile_offline: 1 }
  store.languageBundle = { Timesheet: 'Day Sheet', timesheet: 'day sheet' }
  store.systemMessages = ['Hello']
  store.setIntegrationToken('other', { value: 'x' })
  await store.setRegion('us')

  store.logoutClear()
  expect(store).toMatchObject({
    session: 1,
    sessionReady: false,
    isLoggedIn: false,
    rawToken: undefined,
    token: undefined,
    user: undefined,
    region: 'us',
    platformSettings: defaultPlatformSettings,
    languageBundle: {},
    integrationTokens: {},
  })
  expect([store.systemMessages.length, store.userAccessRoles.size, store.userAccessTags.user.size]).toEqual([
    0, 0, 0,
  ])
  expect(translator.t('Timesheet')).toBe('Timesheet')
})

test('the same error is written once a minute, also when the same token is set again', () => {
  vi.useFakeTimers()
  const written = vi.spyOn(console, 'error').mockImplementation(() => {})
  const log = () => store.logError(new Error('lost'), { place: 'here' })
  log()
  expect(written).not.toHaveBeenCalled()

  const token = makeToken({ exp: 1 })
  store.rawToken = token
  log()
  store.rawToken = token
  log()
  expect(written).toHaveBeenCalledOnce()
  expect(written.mock.calls[0][1]).toMatchObject({ place: 'here', app: store.device })

  vi.advanceTimersByTime(60_000)
  log()
  store.rawToken = makeToken({ exp: 2 })
  log()
  expect(written).toHaveBeenCalledTimes(3)
  vi.useRealTimers()
})
