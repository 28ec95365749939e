// @vitest-environment node
import { expect, test } from 'vitest'
import { licenceOf, packagesOf } from './licences-plugin'

// Two files of one package give its folder once, scope included, and the app's own icon gives
// none.
test('a font that goes into the build brings its licence along', async () => {
  const font = 'node_modules/@fontsource/montserrat'
  expect(packagesOf([`${font}/files/a.woff2`, `${font}/files/b.woff2`, 'src/app/icon.svg'])).toEqual([font])
  expect(await licenceOf(font)).toMatch(/@fontsource\/montserrat[^]*SIL OPEN FONT LICENSE/i)
})
