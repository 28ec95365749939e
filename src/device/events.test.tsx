import { afterEach, expect, it, vi } from 'vitest'
import { onBackButton } from './backButton'
import { onActiveChange, onAddressOpened } from './lifecycle'
import { connectionType, onConnectionChange } from './network'
import { leavePhone, playPhone, type RecordedPhone } from '#/testing/recording'

afterEach(leavePhone)

it('gives the back button to the newest handler alone', async () => {
  const phone = playPhone({ platform: 'android' })
  const page = vi.fn<() => void>()
  const panel = vi.fn<() => void>()
  const releasePage = onBackButton(page)
  const releasePanel = onBackButton(panel)
  await phone.heard('App', 'backButton')
  phone.play('App', 'backButton', { canGoBack: true })
  expect([page, panel].map((handler) => handler.mock.calls.length)).toEqual([0, 1])
  releasePanel()
  releasePanel()
  phone.play('App', 'backButton', { canGoBack: true })
  expect([page, panel].map((handler) => handler.mock.calls.length)).toEqual([1, 1])
  releasePage()
})

it.each([
  [
    'phone',
    (phone: RecordedPhone | undefined, isActive: boolean) =>
      phone?.play('App', 'appStateChange', { isActive }),
  ],
  [
    'browser',
    (_: unknown, isActive: boolean) => {
      vi.spyOn(document, 'visibilityState', 'get').mockReturnValue(isActive ? 'visible' : 'hidden')
      document.dispatchEvent(new Event('visibilitychange'))
    },
  ],
])('tells when the app comes and goes in a %s', async (place, show) => {
  const phone = place === 'phone' ? playPhone() : undefined
  const seen: boolean[] = []
  const stop = onActiveChange((isActive) => seen.push(isActive))
  await phone?.heard('App', 'appStateChange')
  show(phone, false)
  show(phone, true)
  stop()
  show(phone, false)
  expect(seen).toEqual([false, true])
})

it('calls mobile data by its older name and tells of changes', async () => {
  const phone = playPhone()
  phone.answer('Network.getStatus', () => ({ connected: true, connectionType: 'cellular' }))
  expect(await connectionType()).toBe('4g')
  const seen: boolean[] = []
  onConnectionChange((isConnected) => seen.push(isConnected))
  await phone.heard('Network', 'networkStatusChange')
  phone.play('Network', 'networkStatusChange', { connected: false, connectionType: 'none' })
  expect(seen).toEqual([false])
})

it('hands over the addresses that open the app', async () => {
  const phone = playPhone()
  const seen: string[] = []
  onAddressOpened((address) => seen.push(address))
  await phone.heard('App', 'appUrlOpen')
  phone.play('App', 'appUrlOpen', { url: 'quorvane://app/shifts' })
  expect(seen).toEqual(['quorvane://app/shifts'])
})
