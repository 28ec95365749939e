import { expect, test, vi } from 'vitest'
import { formatAddress } from './formatAddress'
import { decodeGlobalId, encodeGlobalId } from './globalId'
import { normalisePhoneNumber } from './normalisePhoneNumber'
import { clearSessionData, onSessionEnd } from './sessionEnd'
import { sessionVar } from './sessionVar'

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

test('what a user has in memory is as new for the next one', () => {
  const date = sessionVar<string | null>(null)
  const names = sessionVar(() => new Map([['known', 1]]))
  date('2024-05-06')
  names().clear()
  clearSessionData()
  expect([date(), names().get('known')]).toEqual([null, 1])
})
