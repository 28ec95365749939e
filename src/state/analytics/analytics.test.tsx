import { beforeEach, expect, test, vi } from 'vitest'
import { OfflineStore } from '#/offline/OfflineStore'
import { storageService } from '#/offline/storageService'
import { RouteStore } from '../navigation/RouteStore'
import type { SessionUser } from '../stores/SessionUser'
import { clearSessionData } from '#/util/sessionEnd'
import { sendOfflineEvents } from './AnalyticsFront'
import { AnalyticsTracker } from './AnalyticsTracker'
import { LegacyAnalytics } from './LegacyAnalytics'
import { readOfflineEvents } from './offlineEventQueue'

const page = { identify: vi.fn(), track: vi.fn(), page: vi.fn(), reset: vi.fn() }
const sent = () => page.track.mock.calls.map(([name]) => name as string)

const signIn = (tenant_id: string, fullName: string | null = 'Ana Maria Silva') =>
  LegacyAnalytics.initialise({ tenant_id, user_id: 7, fullName } as SessionUser, ['apporders'], '9.4.3')

beforeEach(async () => {
  vi.clearAllMocks()
  clearSessionData()
  await storageService.clearAll()
  vi.stubGlobal('analytics', page)
  OfflineStore.setConnection('online')
  await OfflineStore.setIsForcedOffline(false)
})

test('events carry who sent them, and nothing is sent before anybody is known', () => {
  LegacyAnalytics.track('Main Menu', 'Go Offline', 'Tapped')
  expect(page.track).not.toHaveBeenCalled()
  signIn('acme')
  expect(page.identify.mock.calls[0].slice(0, 2)).toMatchObject([
    'acme7',
    { firstName: 'Ana', lastName: 'Maria', name: 'Ana Maria' },
  ])
  LegacyAnalytics.track('Main Menu', 'Go Offline', 'Tapped', { from: 'menu' })
  expect(page.track.mock.calls[0].slice(0, 2)).toEqual([
    'Main Menu - Go Offline - Tapped',
    { environment: 'production', origin: 'groundtally', clientId: 'acme', from: 'menu' },
  ])

  clearSessionData()
  LegacyAnalytics.track('Login', 'Login', 'Opened')
  expect(page.track).toHaveBeenCalledOnce()
})

test('a script of the page that fails breaks nothing', () => {
  vi.spyOn(console, 'error').mockReturnValue()
  page.identify.mockImplementationOnce(() => {
    throw new Error('Blocked')
  })
  signIn('acme')
  LegacyAnalytics.track('a', 'b', 'c')
  expect(sent()).toEqual(['a - b - c'])
})

test('a tenant of automatic tests and a page without analytics send nothing', () => {
  signIn('zz_e2e_1')
  LegacyAnalytics.track('a', 'b', 'c')
  vi.stubGlobal('analytics', undefined)
  signIn('acme')
  LegacyAnalytics.track('a', 'b', 'd')
  expect(page.track).not.toHaveBeenCalled()
})

test('the same search counts once until something else happens', () => {
  signIn('acme')
  for (const label of ['Searched', 'Searched', 'Opened', 'Opened', 'Searched']) {
    LegacyAnalytics.track('Forms', 'List', label)
  }
  expect(sent()).toEqual(
    ['Searched', 'Opened', 'Opened', 'Searched'].map((label) => `Forms - List - ${label}`),
  )
})

test('once means once on each page', () => {
  signIn('acme')
  AnalyticsTracker.trackOnce('FormSearch')
  AnalyticsTracker.trackOnce('FormSearch')
  RouteStore.push('/menu')
  AnalyticsTracker.trackOnce('FormSearch')
  expect(sent()).toEqual(['Form search', 'Form search'])
})

test('what happens without a connection is sent later with its own time, once', async () => {
  signIn('acme')
  await OfflineStore.setIsForcedOffline(true)
  AnalyticsTracker.track('Login')
  LegacyAnalytics.track('a', 'b', 'c')
  expect(sent()).toEqual(['a - b - c'])

  OfflineStore.setConnection('offline')
  LegacyAnalytics.track('a', 'b', 'd')
  await vi.waitFor(async () => expect(await readOfflineEvents()).toHaveLength(2))
  const [first, second] = await readOfflineEvents()
  page.track.mockClear()

  await sendOfflineEvents()
  OfflineStore.setConnection('online')
  await sendOfflineEvents()
  await sendOfflineEvents()
  expect(page.track.mock.calls.map(([name, , options]) => [name, options])).toEqual([
    ['Login', { timestamp: first.eventFiredAt }],
    ['a - b - d', { timestamp: second.eventFiredAt }],
  ])
})
