import { beforeEach, expect, test, vi } from 'vitest'
import { noteThrough } from '#/offline/nextChance'
import { storageService } from '#/offline/storageService'
import { clearSessionData } from '#/util/sessionEnd'
import { FlagClient } from './flagClient'

const answers = (flags: object) => vi.fn(async (_address: string) => Response.json({ flags }))

beforeEach(() => storageService.clearAll())

test('without a connection everybody finds the flags of their own last time', async () => {
  const flagsOf = (tenantId: string | null) => ({ app_bar: tenantId === 'acme', odd: 'x' })
  vi.stubGlobal(
    'fetch',
    vi.fn(async (address: string) =>
      Response.json({ flags: flagsOf(new URL(address).searchParams.get('tenantId')) }),
    ),
  )
  const client = new FlagClient()
  await client.start('9.4.3')
  await client.target({ tenantId: 'acme', tenantAddedDate: 0 })
  expect([client.value('app_bar'), client.value('odd')]).toEqual([true, undefined])
  await client.target({ tenantId: 'other' })
  expect(client.value('app_bar')).toBe(false)

  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('offline')))
  const next = new FlagClient()
  await next.start('9.5.0')
  expect(next.value('app_bar')).toBeUndefined()
  await next.target({ tenantId: 'acme', tenantAddedDate: 0 })
  expect(next.value('app_bar')).toBe(true)
})

test('the service is asked again when the connection returns, and when the user does', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('offline')))
  const client = new FlagClient()
  await client.start('1')
  await client.target({ tenantId: 'acme' })
  vi.stubGlobal('fetch', answers({ app_bar: true }))
  window.dispatchEvent(new Event('online'))
  await vi.waitFor(() => expect(client.value('app_bar')).toBe(true))
  vi.stubGlobal('fetch', answers({ app_bar: false }))
  document.dispatchEvent(new Event('visibilitychange'))
  await vi.waitFor(() => expect(client.value('app_bar')).toBe(false))
})

test('a tenant that was never asked for has nothing of the former one', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.stubGlobal('fetch', answers({ app_bar: true }))
  const client = new FlagClient()
  await client.start('1')
  await client.target({ tenantId: 'acme', username: 'mia' })
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('offline')))
  await client.target({ tenantId: 'other' })
  expect(client.value('app_bar')).toBeUndefined()
})

test('whoever comes back to a tenant has its flags again, also when the other one’s were never answered', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.stubGlobal('fetch', answers({ app_bar: true }))
  const client = new FlagClient()
  await client.start('1')
  await client.target({ tenantId: 'acme' })
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('lost')))
  await client.target({ tenantId: 'other' })
  const service = answers({ app_bar: true, newer: true })
  vi.stubGlobal('fetch', service)
  await client.target({ tenantId: 'acme' })
  expect([client.value('app_bar'), client.value('newer')]).toEqual([true, true])

  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('lost')))
  await client.target({ tenantId: 'other' })
  vi.stubGlobal('fetch', answers({ app_bar: false }))
  vi.spyOn(performance, 'now').mockReturnValue(performance.now() + 10_000)
  noteThrough()
  await vi.waitFor(() => expect(client.value('app_bar')).toBe(false))
})

test('who has logged out is named neither on the device nor to the service', async () => {
  const service = answers({ app_bar: true })
  vi.stubGlobal('fetch', service)
  const client = new FlagClient()
  await client.start('1')
  await client.target({ tenantId: 'acme', username: 'mia' })
  clearSessionData()
  await client.target({ tenantId: 'other' })
  expect(service.mock.lastCall![0]).not.toContain('mia')
  expect(JSON.stringify(await storageService.getItem('flags.lastValues'))).not.toContain('mia')
})

test('an answer for an earlier asker comes too late', async () => {
  let answerSlowly = (_response: Response) => {}
  const slow = new Promise<Response>((resolve) => {
    answerSlowly = resolve
  })
  const client = new FlagClient()
  await client.start('1')
  const slowService = vi.fn(() => slow)
  vi.stubGlobal('fetch', slowService)
  const first = client.target({ tenantId: 'a' })
  await vi.waitFor(() => expect(slowService).toHaveBeenCalled())
  vi.stubGlobal('fetch', answers({ app_bar: true }))
  await client.target({ tenantId: 'b' })
  answerSlowly(Response.json({ flags: { app_bar: false } }))
  await first
  expect(client.value('app_bar')).toBe(true)
})

test('a late answer still counts when a session has ended that nobody had', async () => {
  let answerSlowly = (_response: Response) => {}
  const slowService = vi.fn(() => new Promise<Response>((resolve) => (answerSlowly = resolve)))
  vi.stubGlobal('fetch', slowService)
  const client = new FlagClient()
  await client.start('1')
  const told = client.target({ tenantId: '', username: '' })
  await vi.waitFor(() => expect(slowService).toHaveBeenCalled())
  clearSessionData()
  answerSlowly(Response.json({ flags: { app_bar: true } }))
  await told
  expect(client.value('app_bar')).toBe(true)
})

test('a silent service holds nobody up for more than five seconds, and nobody twice', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  vi.stubGlobal('fetch', () => new Promise(() => {}))
  const client = new FlagClient()
  await client.start('1')
  const told = client.target({ tenantId: 'a' })
  await vi.waitFor(() => expect(vi.getTimerCount()).toBe(1))
  vi.advanceTimersByTime(5000)
  await told
  await client.target({ tenantId: 'b' })
  vi.useRealTimers()
})
