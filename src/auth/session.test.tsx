/*
 * Runs whole sessions through startSession, clearTenantSession and the ways around them, and
 * checks what is left in AppStore, the vaults and the storage. Before each test a session of user
 * 11 in ridgeline stands, with unsent work and queued changes stored under it. Only the edges are
 * replaced: the server by a stubbed fetch, the offline queue by a plain object, and the joined
 * parts by mocks that record what they were told. AppStore, OfflineStore and the mocks are shared
 * by all the tests, so the order of the steps in the setup matters.
 */
import { get } from 'idb-keyval'
import { DateTime } from 'luxon'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { RouteStore } from '#/state/navigation/RouteStore'
import { AppStore } from '#/state/stores/AppStore'
import type { SessionUser } from '#/state/stores/SessionUser'
import { onSessionEnd } from '#/util/sessionEnd'
import { OfflineStore, type OfflineService } from '#/offline/OfflineStore'
import type { StorageKey } from '#/offline/storageKeys'
import { storageService } from '#/offline/storageService'
import { identityProvider } from './identity/identityProvider'
import { signIn } from './identity/signIn'
import { appinit } from './legacy/legacySession'
import { joinSession } from './sessionParts'
import { startSession } from './startSession'
import { makeWay } from './tearDown'
import { changeTenant, clearTenantSession } from './tenant/tenantSession'
import { AuthenticationVault } from './vaults/AuthenticationVault'
import { AuthorisationVault } from './vaults/AuthorisationVault'

const clear = vi.fn()
onSessionEnd(clear)
/**
 * `end` returns the token AppStore holds at the moment of the call, so a test can tell whether the
 * user was already forgotten when the part was ended.
 */
const part = { name: 'a part', start: vi.fn(), end: vi.fn((_token?: string) => AppStore.rawToken) }
joinSession(part)
// Nothing takes a part out again, so each teardown in these tests also meets this rejection.
// `guarded` catches and logs it, and the other parts still end.
joinSession({ name: 'a broken part', end: () => Promise.reject(new Error('Broken')) })

const queue = {
  send: vi.fn(),
  subscribe: vi.fn(),
  written: async () => undefined,
  getSnapshot: () => ({ matches: () => false }),
}
const owner = { tenantId: 'ridgeline', userId: 11 }
const mia = { username: 'mia', tenant_id: 'ridgeline', user_id: 11 } as SessionUser
/**
 * startSession expects the service token to be installed already, so it is set first. `loadUser`
 * answers with `user` whatever `userId` says: pass both to start as somebody else.
 */
const start = (userId: number, user = mia) => {
  AppStore.rawToken = `a.${btoa(JSON.stringify({ exp: Date.now() / 1000 + 3600, userId }))}.c`
  return startSession({ tenantId: 'ridgeline', userId, region: 'aus', loadUser: async () => user })
}

const stored = async (...keys: StorageKey[]) =>
  Object.fromEntries(await Promise.all(keys.map(async (key) => [key, await storageService.getItem(key)])))

/**
 * Belongs to timesheet 7 in `unsent`: the same record, with its id as text here and as a number
 * there.
 */
const changes = [{ queueId: '7', owner, action: 'timesheetUpdate', entityId: '7' }]
const unsent = {
  'offline.data.new.timesheets': [
    { id: 7, timesheet_activities: [], allowances: [], assets: [], digital_dockets: [] },
  ],
  forms_multisave: { 1: { item: {} } },
}
const unsentKeys = Object.keys(unsent) as (keyof typeof unsent)[]
const keepUnsentWork = () => Promise.all(unsentKeys.map((key) => storageService.setItem(key, unsent[key])))

// The unsent work is stored only once the session stands, because starting one may clear or move
// what lies on the device. Clearing the mocks comes last, so that calls made by this setup don't
// count in a test.
beforeEach(async () => {
  vi.spyOn(console, 'error').mockImplementation(() => undefined)
  vi.stubGlobal('fetch', async () => Response.json([{ data: { Settings: [] } }]))
  AppStore.device.readyResolve()
  OfflineStore.setConnection('online')
  OfflineStore.setOfflineService(queue as unknown as OfflineService)
  await start(11)
  await keepUnsentWork()
  await storageService.setItem('offline.queue', changes)
  await AuthenticationVault.storeAuthenticationData({ accessToken: 'x', languagePreferenceChanged: false })
  vi.clearAllMocks()
})

// Only the storage is emptied. What AppStore still holds is replaced by the next `start(11)`,
// which then finds no `session_owner`.
afterEach(() => storageService.clearAll())

test('a session that stands lets the queue send; its parts start', async () => {
  // `sessionReady` is set after the device is claimed, the user is loaded and the flags are
  // targeted, so finding it true means that all of these went through.
  expect(AppStore).toMatchObject({ sessionReady: true, user: mia })
  await clearTenantSession('user')
  expect(AppStore).toMatchObject({ sessionReady: false, user: undefined, rawToken: undefined })
})

test('a logout leaves nothing of the worker but what is unsent, also when a part of the app fails to end', async () => {
  const { rawToken } = AppStore
  // Not awaited on purpose. With a token in memory, `tearDown` reaches `forgetUser` without
  // waiting for the storage first, so the next expectation sees what is gone within the same tick.
  const done = clearTenantSession('user')
  // At once: the app may be closed before a server has answered.
  expect([AppStore.rawToken, AppStore.user, AuthenticationVault.getAuthenticationData()]).toEqual([
    undefined,
    undefined,
    null,
  ])
  await done
  expect(part.end).toHaveBeenCalledWith(rawToken)
  // The part was given the old token as its argument, yet AppStore no longer had one when it ran.
  expect(part.end).toHaveReturnedWith(undefined)
  expect(clear).toHaveBeenCalled()
  // The unsent keys are gone as well: a logout sets that work aside under its owner, and
  // `start(11)` below takes it up again. A key that isn't stored reads as null.
  const gone = ['user', 'jwt', 'authenticationData', ...unsentKeys] as const
  expect(await stored(...gone)).toEqual(Object.fromEntries(gone.map((key) => [key, null])))

  await start(11)
  expect(await stored(...unsentKeys)).toEqual(unsent)
})

test.each(['offline.queue', 'offline.graphQueue'] as const)(
  'nobody’s changes in %s go with a logout',
  async (key) => {
    // For `offline.queue` this makes two changes, one of user 12 and the one of user 11 from the
    // setup; `offline.graphQueue` has only the first.
    const changes = [{ queueId: '1', owner: { userId: 12 } }, ...((await storageService.getItem(key)) ?? [])]
    await storageService.setItem(key, changes)
    await clearTenantSession('user')
    expect(await get(key)).toEqual(changes)
  },
)

test('a change of tenant is one only once nothing of the former one runs any more', async () => {
  let current: unknown
  // Notes which tenant is current while the parts are ending; it has to be the former one still.
  part.end.mockImplementationOnce(() => (current = AuthorisationVault.getCurrentTenantId()) as never)
  await AuthorisationVault.storeCurrentTenantId('ridgeline')
  const { session } = AppStore
  const changed = changeTenant('harbour')
  // The session number rises before anything is awaited, so work bound to the former session is
  // over at once.
  expect(AppStore.session).toBeGreaterThan(session)
  await changed
  expect([current, AuthorisationVault.getCurrentTenantId()]).toEqual(['ridgeline', 'harbour'])
})

test('whoever signs in at once keeps what is stored for them', async () => {
  // Keeps the logout busy for 50 ms, well within the time limit for parts, so that the sign-in
  // overlaps with it.
  part.end.mockImplementationOnce(() => new Promise((resolve) => setTimeout(resolve, 50)) as never)
  void clearTenantSession('user')
  // Waits for the logout under way. Without this its last steps could clear the storage and write
  // NOBODY as `session_owner` after user 12 had been stored.
  await makeWay()
  await start(12, { ...mia, user_id: 12, username: 'sam' })
  // Gives a late step of the logout time to do its damage before the storage is read.
  await new Promise((resolve) => setTimeout(resolve, 100))
  expect(await stored('jwt', 'session_owner')).toEqual({
    jwt: AppStore.rawToken,
    session_owner: 'ridgeline/12',
  })
})

test('whoever signs in is stored before other tabs hear of it, which would go on with them', async () => {
  const accessToken = `a.${btoa('{"sub":"sam"}')}.c`
  vi.spyOn(identityProvider, 'login').mockResolvedValue({ accessToken })
  const otherTab = new BroadcastChannel('groundtally-session')
  // The vault is read in the very moment the message arrives. The promise sits inside an array, so
  // `resolve` doesn't wait for it.
  const heard = new Promise((resolve) => {
    otherTab.onmessage = ({ data }) => resolve([data, AuthenticationVault.restoreAuthenticationData()])
  })
  await signIn()
  const [owner, found] = (await heard) as [unknown, Promise<unknown>]
  expect([owner, await found]).toMatchObject([null, { accessToken }])
  otherTab.close()
})

test('a tab that starts meanwhile takes nothing from whoever is just signing in by another one', async () => {
  const jwt = AppStore.rawToken
  // Empties the memory only. With the stored user removed too, the device holds a token without a
  // user, as it does halfway through a sign-in.
  AppStore.logoutClear()
  await storageService.removeItem('user')
  await appinit()
  expect(RouteStore.isOnLoginScreen).toBe(true)
  expect(await stored('jwt', ...unsentKeys)).toEqual({ jwt, ...unsent })
  RouteStore.popToRoot()
})

test('who ends a session while offline was wanted can sign in again', async () => {
  // Were this wish to outlive the session, startSession would not ask the server for the user, and
  // with none stored it would end in `internalServerError`.
  await OfflineStore.setIsForcedOffline(true)
  await clearTenantSession('refused')
  expect(OfflineStore.isOffline).toBe(false)
})

test.each([
  { what: 'a session that a server ended', reason: 'refused' as const },
  { what: 'a change of tenant', reason: 'otherTenant' as const },
])('$what keeps unsent work for its owner', async ({ reason }) => {
  // For any reason but `user`, `tearDown` leaves the unsent work under its own keys instead of
  // setting it aside.
  await clearTenantSession(reason)
  expect(await stored('user', 'jwt', ...unsentKeys)).toEqual({ user: null, jwt: null, ...unsent })
  expect(AppStore.user).toBeUndefined()

  await start(11)
  expect(await stored(...unsentKeys)).toEqual(unsent)
})

test.each([
  {
    what: 'a sign-in, after the last one was refused at the start',
    comes: makeWay,
    ends: 'with their token',
  },
  { what: 'a start, after one that was closed on the way in', comes: async () => undefined, ends: 'without' },
])('what a session had set up ends with $what, when somebody else works here', async ({ comes, ends }) => {
  // With makeWay, the token is read from the stored `jwt`, since the memory is empty. Without it,
  // `claimDevice` finds the other owner and passes undefined, because AppStore holds the token of
  // user 12 by then.
  const { rawToken } = AppStore
  OfflineStore.setLastOnlineTime(DateTime.now())
  // Another run.
  AppStore.logoutClear()
  await comes()
  await start(12, { ...mia, user_id: 12, username: 'sam' })
  expect(part.end).toHaveBeenCalledWith(ends === 'without' ? undefined : rawToken)
  // Their lists for work without a connection are loaded at once.
  expect(OfflineStore.lastUpdatedTime).toBeUndefined()
})

test('who logs out before their own session stands gives up nothing of the one before', async () => {
  await clearTenantSession('refused')
  // Nobody is in memory any more; the teardown goes by the stored `session_owner` to decide whose
  // work it is.
  await clearTenantSession('user')
  await start(11)
  expect(await stored(...unsentKeys)).toEqual(unsent)
})

test('whoever signs in next finds nothing of the former owner, who finds their drafts again', async () => {
  await clearTenantSession('refused')
  // Forgets the calls of the teardown, so the one expected below comes from starting as another
  // owner.
  clear.mockClear()
  await start(12, { ...mia, username: 'sam' })
  expect(clear).toHaveBeenCalled()
  expect(queue.send).toHaveBeenCalledWith({ type: 'OWNER_CHANGED' })
  expect(await stored(...unsentKeys)).toEqual({
    'offline.data.new.timesheets': null,
    forms_multisave: null,
  })
  expect(AppStore.user?.username).toBe('sam')
  // Clearing up after user 11 must spare the token that was installed for user 12 just before.
  expect(await storageService.getItem('jwt')).toBe(AppStore.rawToken)

  await clearTenantSession('user')
  await start(11)
  expect(await storageService.getItem('forms_multisave')).toEqual(unsent.forms_multisave)
})

test('without a connection the stored user serves on', async () => {
  OfflineStore.setConnection('offline')
  // Nothing is left in memory, so mia can come only from the storage. `loadUser` would reject, but
  // isn't asked while offline.
  AppStore.logoutClear()
  await startSession({
    tenantId: 'ridgeline',
    userId: 11,
    region: 'aus',
    loadUser: () => Promise.reject(new Error()),
  })
  expect(AppStore.user).toMatchObject({ username: 'mia' })
})
