import { afterEach, expect, test } from 'vitest'
import { AppStore } from '#/state/stores/AppStore'
import { playPhone, type RecordedPhone } from '#/testing/recording'
import { storageService } from '#/offline/storageService'
import { readRememberedLogin, rememberLogin } from './rememberedLogin'

const input = { login_id: 'acme', username: 'zoë 50%', password: 'hunter2', region: 'us', rememberMe: true }
let phone: RecordedPhone | undefined

const runOn = (isPhone: boolean) => {
  phone = isPhone ? playPhone() : undefined
  Object.assign(AppStore.device, { isWebClient: !isPhone })
}

afterEach(async () => {
  await storageService.clearAll()
  phone?.remove()
})

test.each(['zoë 50%', 'Ngô Thị', 'a%41'])('a phone brings back the login of "%s"', async (username) => {
  runOn(true)
  await rememberLogin({ ...input, username })
  expect(await readRememberedLogin()).toEqual({ ...input, username, region: 'aus' })
  expect(JSON.stringify(phone!.callsOf('Preferences.set'))).not.toContain('hunter2')

  await rememberLogin({ ...input, rememberMe: false })
  expect(await readRememberedLogin()).toMatchObject({ login_id: '', username: '', password: '' })
})

test('a browser keeps the Client ID alone, and an unset region is Australia', async () => {
  runOn(false)
  await storageService.setItem('region', 'none')
  await rememberLogin(input)
  expect(await readRememberedLogin()).toEqual({
    login_id: 'acme',
    username: '',
    password: '',
    region: 'aus',
    rememberMe: true,
  })
})
