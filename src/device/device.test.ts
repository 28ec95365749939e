import { afterEach, describe, expect, it, vi } from 'vitest'
import { onBackButton } from './backButton'
import { onActiveChange } from './lifecycle'
import { isNative, platformName } from './platform'
import { preferences } from './preferences'
import { playPhone, type RecordedPhone } from './recording'
import { secureVault } from './vault'

let phone: RecordedPhone | undefined
afterEach(() => phone?.remove())

it('x', async () => {
  expect(platformName()).toBe('Web')
  phone = playPhone({ platform: 'android' })
  expect(platformName()).toBe('Android')
  await preferences.set('a', 'b')
  expect(await preferences.get('a')).toBe('b')
  const vault = secureVault('v')
  await vault.setValue('k', { a: '2024-01-01T00:00:00.000Z' })
  expect(await vault.getValue('k')).toEqual({ a: '2024-01-01T00:00:00.000Z' })
  const seen: boolean[] = []
  const stop = onActiveChange((active) => seen.push(active))
  await vi.waitFor(() => {
    phone!.play('App', 'appStateChange', { isActive: false })
    expect(seen).toEqual([false])
  })
  stop()
})
