import { expect, test, vi } from 'vitest'
import { formatAddress } from './formatAddress'
import { decodeGlobalId, encodeGlobalId } from './globalId'
import { normalisePhoneNumber } from './normalisePhoneNumber'
import { clearSessionData, onSessionEnd } from './sessionEnd'

test('global ids', () => {
  expect(decodeGlobalId(encodeGlobalId('Timesheet', 57)!)).toBe(57)
  expect(decodeGlobalId('no id!')).toBeNull()
  expect(decodeGlobalId(btoa('Timesheet'))).toBeNaN()
  expect(encodeGlobalId('Größe✓', 1)).toBeNull()
})

test('addresses', () => {
  expect(formatAddress({ address2: 'Unit 2' })).toBeNull()
  expect(formatAddress({ address1: '1 Main St', address2: '', state: 'QLD' })).toBe('1 Main St, QLD')
})

test.each([
  ['0412345678', '0412345678'],
  ['61412345678', '+61412345678'],
  ['+61412345678', '+61412345678'],
  ['612345678', '612345678'],
  [null, null],
])('the phone number %s is dialled as %s', (given, dialled) => {
  expect(normalisePhoneNumber(given)).toBe(dialled)
})

test('data that can’t be cleared at the end of a session keeps no other', () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const clear = vi.fn<() => void>()
  onSessionEnd(() => {
    throw new Error('Broken')
  })
  onSessionEnd(clear)
  clearSessionData()
  expect(clear).toHaveBeenCalledOnce()
})
