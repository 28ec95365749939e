import { expect, test, vi } from 'vitest'
import { deviceLanguage } from './deviceLanguage'

test.each([
  ['fr-CA', 'fr'],
  ['de-DE', 'en'],
])('a device in %s starts in %s', (device, language) => {
  vi.spyOn(navigator, 'language', 'get').mockReturnValue(device)
  expect(deviceLanguage()).toBe(language)
})
