/*
 * Tries `doubleRems` on one line: `.5rem` becomes `1rem`, but `2remove` stays, as `rem` must end
 * the word.
 */
import { expect, test } from 'vitest'
import { doubleRems } from './kit-rem-plugin'

test('doubles every rem value of the kit and nothing else', () => {
  expect(doubleRems('font-size:clamp(17px, 1.0625rem, .5rem);top:remote-2remove')).toBe(
    'font-size:clamp(17px, 2.125rem, 1rem);top:remote-2remove',
  )
})
