import { get } from 'idb-keyval'
import { afterEach, beforeEach, describe, expect, it } from 'vitest'
import { leavePhone, playPhone } from '#/testing/recording'
import { storageService } from '#/offline/storageService'
import { decodeAccessToken, getIdentityUserId } from './accessToken'
import { AuthenticationVaultClass } from './AuthenticationVault'
import { AuthorisationVaultClass, type TenantAuthorisationData } from './AuthorisationVault'

/** A token whose claims hold characters beyond plain base64. */
const token = (claims: object) => `x.${Buffer.from(JSON.stringify(claims)).toString('base64url')}.x`

const login = {
  accessToken: token({ sub: 'ü?>', authenticationType: 'Google', hasMFAEnabled: true }),
  idToken: 'i',
}

const tenant = (tenantId: string, tenantName = '') => ({ tenantId, tenantName }) as TenantAuthorisationData

beforeEach(() => storageService.clearAll())
afterEach(leavePhone)

describe.each(['phone', 'browser'])('in a %s', (place) => {
  beforeEach(() => {
    if (place === 'phone') playPhone()
  })

  it('keeps the sign-in over a restart, whole, until it is cleared', async () => {
    const vault = new AuthenticationVaultClass()
    expect(await vault.initialise()).toBeNull()
    const data = await vault.storeLoginAuthenticationData(login, ['sms'])
    expect(data).toEqual({
      ...login,
      loginAuthenticationType: 'Google',
      loginHasMFAEnabled: true,
      mfaMethods: ['sms'],
      languagePreferenceChanged: false,
    })
    const later = new AuthenticationVaultClass()
    expect(await later.initialise()).toEqual(data)
    expect(later.getAuthenticationData()).toEqual(data)
    // On a phone nothing of it lies outside the vault.
    expect(!!(await get('authenticationData'))).toBe(place === 'browser')
    await later.clearAuthenticationData()
    expect(await new AuthenticationVaultClass().initialise()).toBeNull()
  })

  it('keeps the tenants in their order, and the current one', async () => {
    const vault = new AuthorisationVaultClass()
    await vault.initialise()
    expect([vault.getAllAuthorisationData(), vault.getCurrentAuthorisationData()]).toEqual([[], null])
    await vault.storeTenantAuthorisationData([
      tenant('abc'),
      tenant('20', 'old'),
      tenant('3'),
      tenant('20', 'new'),
    ])
    await vault.storeCurrentTenantId('20')
    const later = new AuthorisationVaultClass()
    await later.initialise()
    expect(later.getAllAuthorisationData().map(({ tenantId }) => tenantId)).toEqual(['3', '20', 'abc'])
    expect(later.getCurrentAuthorisationData()?.tenantName).toBe('new')
    await later.storeCurrentTenantId('constructor')
    expect([later.getCurrentTenantId(), later.getCurrentAuthorisationData()]).toEqual(['constructor', null])
  })
})

it('gives back no record that can’t be one', async () => {
  await storageService.setItem('authenticationData', { mfaMethods: [] })
  await storageService.setItem('authorisationDataByTenantId', { a: null, b: 'text', c: tenant('c') })
  expect(await new AuthenticationVaultClass().initialise()).toBeNull()
  const vault = new AuthorisationVaultClass()
  await vault.initialise()
  expect(vault.getAllAuthorisationData()).toEqual([tenant('c')])
})

it('refuses a login without a readable access token', async () => {
  const vault = new AuthenticationVaultClass()
  await expect(vault.storeLoginAuthenticationData({ accessToken: '' }, [])).rejects.toThrow(
    'Access token is missing from login auth result',
  )
  for (const broken of ['one', 'a.###.c', `a.${btoa('no json')}.c`])
    expect(() => decodeAccessToken(broken)).toThrow('Unable to decode FusionAuth access token')
  expect(vault.getAuthenticationData()).toBeNull()
})

it('finds the identity server’s id of the user', () => {
  expect(getIdentityUserId({ ...login, userid: 'known' })).toBe('known')
  expect(getIdentityUserId({ ...login, userid: '' })).toBe('ü?>')
  expect(getIdentityUserId({})).toBeNull()
})
