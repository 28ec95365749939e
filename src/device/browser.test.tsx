import { afterEach, expect, it, vi } from 'vitest'
import { openExternal, openInApp } from './browser'
import { leavePhone, playPhone } from '#/testing/recording'

afterEach(leavePhone)

it.each([
  ['https://example.com/a?b=c', true],
  ['http://example.com/', true],
  ['tel:+61400000000', true],
  ['mailto:a@example.com', true],
  ['maps://example.com/maps?daddr=1,2', true],
  ['geo:1,2', true],
  ['javascript:alert(1)', false],
  [' JavaScript:alert(1)', false],
  ['java\nscript:alert(1)', false],
  ['data:text/html,<script>alert(1)</script>', false],
  ['file:///etc/passwd', false],
  ['intent://scan/#Intent;scheme=zxing;end', false],
  ['http://', false],
])('opens outside the app only what a server may name: %j', (address, isOpened) => {
  const open = vi.spyOn(window, 'open').mockReturnValue(null)
  vi.spyOn(console, 'warn').mockReturnValue()
  expect(openExternal(address)).toBe(isOpened)
  expect(open).toHaveBeenCalledTimes(isOpened ? 1 : 0)
  if (isOpened) expect(open.mock.lastCall![2]).toContain('noopener')
})

it('shows web pages over the app on a phone, and nothing else', async () => {
  const phone = playPhone()
  await openInApp('https://example.com/account')
  expect(phone.callsOf('Browser.open')).toEqual([{ url: 'https://example.com/account' }])
  await expect(openInApp('javascript:alert(1)')).rejects.toThrow()
})
