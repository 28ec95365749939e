import { expect, test, vi } from 'vitest'

const server = vi.fn<typeof fetch>()
const sent = () => server.mock.calls.map(([, request]) => JSON.parse(String(request!.body)) as object)

test('the address of the settings gets the events; what it can’t take now comes later with its own time', async () => {
  vi.stubEnv('VITE_ANALYTICS_URL', 'https://events.example/v1')
  vi.stubGlobal('fetch', server)
  vi.resetModules()
  const { OfflineStore } = await import('#/offline/OfflineStore')
  const { LegacyAnalytics } = await import('./LegacyAnalytics')
  const { sendOfflineEvents } = await import('./AnalyticsFront')
  const { readOfflineEvents } = await import('./offlineEventQueue')
  OfflineStore.setConnection('online')

  server.mockImplementation(async () => new Response())
  LegacyAnalytics.initialise({ tenant_id: 'acme', user_id: 7, fullName: 'Ana' } as never, [], '9.4.3')
  server.mockRejectedValueOnce(new TypeError('Failed to fetch'))
  LegacyAnalytics.track('Menu', 'Forms', 'Opened')
  server.mockResolvedValueOnce(new Response('', { status: 503 }))
  LegacyAnalytics.track('Menu', 'Dockets', 'Opened')
  await vi.waitFor(async () => expect(await readOfflineEvents()).toHaveLength(2))
  const events = await readOfflineEvents()

  server.mockClear()
  await sendOfflineEvents()
  expect(sent()).toMatchObject(
    events.map(({ name, eventFiredAt }) => ({
      type: 'track',
      userId: 'acme7',
      name,
      timestamp: eventFiredAt,
    })),
  )
  // A browser refuses more than 64 KB of requests that may outlive the page.
  expect(server.mock.calls.every(([, request]) => !request!.keepalive)).toBe(true)
  expect(await readOfflineEvents()).toEqual([])
  vi.unstubAllEnvs()
})
