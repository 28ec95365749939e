import { createTheme } from '@mui/material/styles'
import { expect, test } from 'vitest'
import { getContrastText, kitPalette } from './kitPalette'
import { brandPalette, getStatusColor, palette } from './palettes'

test("is what the older kit's own palette builder gives", () => {
  const inputs = {
    primary: { light: '#666D7B', main: '#242E42', dark: '#0D121D' },
    secondary: { light: '#FFD260', main: '#FFBF1C', dark: '#FF9B09' },
    error: { light: '#FF8970', main: '#FF5733', dark: '#FF2C14' },
  }
  const kit = createTheme({ palette: inputs }).palette
  const { getContrastText: _, ...colours } = kitPalette(inputs)
  expect(kit).toMatchObject(colours)
  for (const colour of ['#fff', '#FAFAFA', '#8D8E8E', '#949494', '#959595', '#0D121D'])
    expect(getContrastText(colour), colour).toBe(kit.getContrastText(colour))
})

test.each([
  ['confirmed', undefined, '#23AE89'],
  ['confirmed', 'dark', '#0C8459'],
  ['in progress', undefined, '#007AF5'],
  ['approved', 'light', '#09D7AE'],
  ['needs-action', undefined, '#FF5733'],
  ['Confirmed', undefined, '#212121'],
  ['constructor', undefined, '#212121'],
] as const)('the status %s in the shade %s is %s', (status, shade, colour) => {
  expect(brandPalette.getStatusColor(status, shade)).toBe(colour)
})

test('the older palette has its own colours for the same names', () => {
  expect(getStatusColor(palette)('approved')).toBe('#48E3C1')
  expect(getStatusColor(palette)('unknown')).toBe('#000')
})
