/*
 * Checks the grid rules against both themes: the shares of the columns, the nesting under media
 * queries and the rounding.
 */
import { expect, test } from 'vitest'
import defaultTheme, { brandTheme } from './brandTheme'
import { gridClasses } from './gridClasses'

test('cells take their share of the columns, wider screens by media query', () => {
  const classes = gridClasses(brandTheme)
  // One of 16 columns: 100 / 16 = 6.25.
  expect(classes['grid-xs-1']).toEqual({ flexBasis: '6.25%', maxWidth: '6.25%' })
  // Only cells of the first breakpoint stand outside a media query.
  expect(classes['grid-md-5']).toBeUndefined()
  expect(classes['@media (min-width:960px)']).toMatchObject({ 'grid-md-5': { maxWidth: '31.25%' } })
  expect(gridClasses(defaultTheme)['@media (min-width:769px)']).toHaveProperty('grid-md')
  // 5 / 12 is cut to four decimals.
  expect(gridClasses({ ...brandTheme, columns: 12 })['grid-xs-5']).toMatchObject({ maxWidth: '41.6667%' })
})
