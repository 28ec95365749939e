// @vitest-environment node
import { decodeJwt } from 'jose'
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import { Visitor } from '../identity/visitor'
import { startPlatform, type RunningPlatform } from '../index'

let platform: RunningPlatform

beforeAll(async () => {
  platform = await startPlatform({ port: 0, builtAppFolder: false })
})
afterAll(() => platform.close())
// Tests below switch flags and deactivate a user, which must not reach the next test.
beforeEach(() => platform.reset())

/**
 * `headers` is spread last, so a caller could replace the Authorization header as well.
 */
const get = (path: string, token: string, headers: Record<string, string> = {}) =>
  fetch(platform.origin + path, { headers: { Authorization: `Bearer ${token}`, ...headers } })
/**
 * Sends no Authorization header: the login paths used here take their proof from the body.
 */
const post = (path: string, body: unknown) =>
  fetch(platform.origin + path, { method: 'POST', body: JSON.stringify(body) })

test('each region knows its own tenants and gives a token for one of them', async () => {
  const { access_token: token } = await new Visitor(platform.origin).signIn('sam@example.com')
  const names = async (region: string) =>
    (await (await get(`/services/${region}/dashboard/auth/tenants`, token)).json()).map(
      (t: { id: string }) => t.id,
    )
  // The same token is asked about in both regions; each lists only its own tenants, and `toEqual`
  // also fixes their order.
  expect([await names('aus'), await names('us')]).toEqual([['ridgeline', 'harbour'], ['cedarwest']])

  const vend = (region: string, tenant: string) =>
    get(`/services/${region}/dashboard/auth/vend`, token, { 'X-QUORVANE-TENANT-ID': tenant })
  const { userToken } = await (await vend('us', 'cedarwest')).json()
  expect(decodeJwt(userToken)).toMatchObject({ tenant_id: 'cedarwest', user_id: 31 })
  // A tenant of another region, one that isn't among Sam's, and an empty name. The empty header
  // still arrives as a string, so it is refused with 403 as not found, not with the 400 for a
  // missing one.
  const statuses = await Promise.all([vend('aus', 'cedarwest'), vend('aus', 'summit'), vend('aus', '')])
  expect(statuses.map(({ status }) => status)).toEqual([403, 403, 403])
})

test('an inactive tenant is described, but gives no token', async () => {
  const { access_token: token } = await new Visitor(platform.origin).signIn('ivan@example.com')
  // The header carries text, but the details below give the number 3081, because ids made only of
  // digits are converted on their way out.
  const headers = { 'X-QUORVANE-TENANT-ID': '3081' }
  const details = await (await get('/services/aus/dashboard/auth/tenant-details', token, headers)).json()
  expect(details).toMatchObject({ id: 3081, is_active: false })
  const refused = await get('/services/aus/dashboard/auth/vend', token, headers)
  expect([refused.status, await refused.json()]).toEqual([403, { message: 'Old Quarry is no longer active' }])
})

test('service tokens hold in their region until they end, and can be renewed afterwards', async () => {
  // Gives the user id on success and the status on refusal, so that both fit into one list of
  // expectations.
  const check = (token: string, region: 'aus' | 'us' = 'aus') =>
    platform.tokens.check(token, region).then(
      ({ userId }) => userId,
      ({ status }) => status,
    )
  const token = await platform.tokenOf('ridgeline', 11)
  const ended = await platform.tokenOf('ridgeline', 11, -60)
  // Replaces what follows the last dot, the signature, and leaves the header and claims as they
  // were.
  const forged = token.replace(/\.[^.]+$/, '.AAAA')
  expect(await Promise.all([check(token), check(token, 'us'), check(ended), check(forged)])).toEqual([
    11, 401, 401, 401,
  ])
  // The token ended a minute ago: too late for `check` above, but well within the time the refresh
  // path allows.
  const renewed = await post('/services/aus/login/refresh', { token: ended, meta: {} })
  expect(await check((await renewed.json()).data.token)).toBe(11)
  // Being renewable doesn't carry a token into another region.
  expect((await post('/services/us/login/refresh', { token: ended })).status).toBe(401)

  // The token itself is still valid, so the 403 shows that the user's state is looked up at each
  // check, not taken from the token.
  platform.people.user('ridgeline', 11)!.isActive = false
  expect(await check(token)).toBe(403)
})

test('the older login takes a Client ID, a name and a password', async () => {
  // The Client ID is written with a capital, and the answer has "ridgeline": the tenant is found
  // regardless of case.
  const login = { login_id: 'Ridgeline', username: 'mia', password: 'groundtally', user_type: 'groundtally' }
  const { data } = await (await post('/services/aus/login/login', login)).json()
  expect(data.user).toMatchObject({ customer_id: 'ridgeline', user_id: 11, is_project_supervisor: 0 })
  // A wrong password in the right region, and the right password in a region that doesn't have the
  // tenant.
  const refused = await Promise.all([
    post('/services/aus/login/login', { ...login, password: 'x' }),
    post('/services/us/login/login', login),
  ])
  expect(refused.map(({ status }) => status)).toEqual([401, 401])
})

test('flags follow the tenant; the login ones are on for everyone', async () => {
  platform.setFlag('order_v2', true, 'harbour')
  const flags = async (tenantId: string) =>
    (await (await fetch(`${platform.origin}/flags?tenantId=${tenantId}`)).json()).flags
  // `toEqual` allows no further flags, so this also shows that `order_v2`, set for one tenant,
  // stays out of the general answer.
  expect(await flags('')).toEqual({
    fusion_auth_login_killswitch: true,
    tenant_migrated_to_fusion_auth: true,
    auth_state_machine: true,
  })
  expect(await flags('ridgeline')).toMatchObject({ auth_state_machine: true, app_bar: true })
  expect(await flags('harbour')).toMatchObject({ auth_state_machine: true, app_bar: false, order_v2: true })
})

test('weather history gives past hours in the place’s own time', async () => {
  const ask = (more: string) =>
    fetch(`${platform.origin}/weather/v2.0/history/hourly?lat=-27.4&lon=153&tz=local&key=k&${more}`)
  // The end is excluded, so 07:00 to 10:00 gives the hours 7, 8 and 9. Brisbane is ten hours ahead
  // of UTC, which puts the first at 21:00 on the day before.
  const { timezone, data } = await (await ask('start_date=2024-03-05:07&end_date=2024-03-05:10')).json()
  expect([timezone, data.length, new Date(data[0].ts * 1000).toISOString()]).toEqual([
    'Australia/Brisbane',
    3,
    '2024-03-04T21:00:00.000Z',
  ])
  // The start is parsed first, so this fails on its format before the missing end matters.
  expect((await ask('start_date=yesterday')).status).toBe(400)
})
