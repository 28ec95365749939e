import { expect, test, vi } from 'vitest'
import { rainfall, temperature } from './units'

test.each([
  ['en-GB', ['10 °C', '25.40 mm', '0 mm', '0 mm']],
  ['es-MX', ['10 °C', '25.40 mm', '0 mm', '0 mm']],
  ['en-US', ['50 °F', '1.00 in', '0 in', '0 in']],
  ['ES', ['50 °F', '1.00 in', '0 in', '0 in']],
])('reads the weather in the units of %s', (language, shown) => {
  vi.spyOn(navigator, 'languages', 'get').mockReturnValue([language, 'en'])
  expect([temperature(9.8), rainfall(25.4), rainfall(0), rainfall(null)]).toEqual(shown)
})
