import { afterEach, expect, it, vi } from 'vitest'
import { leavePhone, playPhone } from '#/testing/recording'
import { secureVault } from './vault'

afterEach(leavePhone)

it('keeps items apart by vault and gives back exactly what it took', async () => {
  const phone = playPhone()
  const one = secureVault('one')
  // A text that looks like a time stays a text.
  const value = { at: '2024-05-06T07:00:00.000Z', list: [1, null] }
  await one.setValue('item', value)
  expect(await one.getValue('item')).toEqual(value)
  expect(await secureVault('two').getValue('item')).toBeNull()
  await one.removeValue('item')
  expect(await one.getValue('item')).toBeNull()

  vi.spyOn(console, 'error').mockReturnValue()
  phone.answer('SecureStorage.internalGetItem', () => ({ data: '{"half' }))
  expect(await one.getValue('item')).toBeNull()
})

it('refuses to keep a secret in a browser', async () => {
  await expect(secureVault('one').setValue('item', 'secret')).rejects.toThrow()
  expect(JSON.stringify(localStorage)).not.toContain('secret')
})
