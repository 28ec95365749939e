// @vitest-environment node
import { expect, test } from 'vitest'
import { hasNews, joinSaid } from './formEdits'

const said = (...result_data: object[]) => ({ result_data })
/**
 * Comparisons skip the `$type:` mark, so only `value` tells two of these with the same `field_id`
 * apart.
 */
const text = (value: string, field_id = 1) => ({ field_id, '$type:text': 1, value })
/**
 * `field_id` is the place in the list, which is also how `joinAnswer` numbers the joined rows
 * anew.
 */
const rows = (...names: string[]) => ({
  field_id: 3,
  '$type:array': 1,
  results: names.map((value, field_id) => ({ field_id, '$type:text': 1, value })),
})
/**
 * The files share one name, so only their paths tell them apart: `keyOf` looks at the path first.
 */
const photos = (...paths: string[]) => ({
  field_id: 4,
  '$type:file': 1,
  filenames: paths.map(() => 'image.jpg'),
  filepaths: paths,
})
/** A person with two answers each. */
const people = (...all: [string, string][]) => ({
  field_id: 5,
  '$type:array': 1,
  results: all.map(([name, hours], field_id) => ({
    field_id,
    '$type:fieldgroup': 1,
    results: [text(name, 51), text(hours, 52)],
  })),
})

/**
 * Flattens answers to what they hold: groups and repeating questions are walked down through
 * `results`, a file answer gives its paths, and another one its value. A person of 'Ann' and '8'
 * becomes those two strings in a row.
 */
const names = (answers: object[]): unknown[] =>
  answers.flatMap((answer) => {
    const { results, filepaths, value } = answer as Record<string, object[]>
    return results ? names(results) : (filepaths ?? value)
  })

// Each case holds its title, then `before`, `own` and `newest`, then the flattened answers and the
// contested questions. Where 8 hours became 6 in `own` and 7 in `newest`, the 6 stands, because
// `areTheirs` is left out. The contested entry is then '5', the outer question, and not 52: groups
// and rows pass up no more than a flag.
test.each([
  [
    'an answer of each',
    [text('Heights')],
    [text('Heights'), text('Mia', 2)],
    [text('Ropes')],
    ['Ropes', 'Mia'],
    [],
  ],
  ['one that both have given', [text('Heights')], [text('Ladders')], [text('Ropes')], ['Ladders'], ['1']],
  ['the same one', [text('Heights')], [text('Ropes')], [text('Ropes')], ['Ropes'], []],
  [
    'marks and empty parts',
    [text('Heights')],
    [{ field_id: 1, value: 'Heights', other: '' }],
    [text('Ropes')],
    ['Ropes'],
    [],
  ],
  ['a row of each', [rows('Ann')], [rows('Ann', 'Ben')], [rows('Ann', 'Cem')], ['Ann', 'Cem', 'Ben'], []],
  ['a row of each where there were none', [], [rows('Ben')], [rows('Cem')], ['Cem', 'Ben'], []],
  [
    'a row that came by an earlier try',
    [rows('Ann')],
    [rows('Ann', 'Ben')],
    [rows('Ann', 'Ben', 'Cem')],
    ['Ann', 'Ben', 'Cem'],
    [],
  ],
  [
    'a row removed, another one put right',
    [rows('Ann', 'Ben')],
    [rows('Ben')],
    [rows('Ann', 'Benno')],
    ['Benno'],
    [],
  ],
  ['a row that both have put right', [rows('Ann')], [rows('Anna')], [rows('Annie')], ['Annie', 'Anna'], []],
  ['an empty row that both fill in', [rows('')], [rows('Ben')], [rows('Cem')], ['Cem', 'Ben'], []],
  [
    'two answers in one row',
    [people(['Ann', '8'])],
    [people(['Anna', '8'])],
    [people(['Ann', '7'])],
    ['Anna', '7'],
    [],
  ],
  [
    'one answer in one row',
    [people(['Ann', '8'])],
    [people(['Ann', '6'])],
    [people(['Ann', '7'])],
    ['Ann', '6'],
    ['5'],
  ],
  ['a photo of each', [photos('a')], [photos('a', 'b')], [photos('a', 'c')], ['a', 'c', 'b'], []],
  ['a photo in place of one with its name', [photos('a')], [photos('b')], [photos('a')], ['b'], []],
  [
    'a photo removed, another one added',
    [photos('a', 'b')],
    [photos('b')],
    [photos('a', 'b', 'c')],
    ['b', 'c'],
    [],
  ],
])('%s', (_, before, own, newest, expected, contested) => {
  const edit = { before: said(...before), own: said(...own), newest: said(...newest) }
  const joined = joinSaid(edit)
  expect([names(joined.said.result_data), joined.contested]).toEqual([expected, contested])
  // Once it is there, it comes to the same.
  const again = joinSaid({ ...edit, newest: joined.said })
  // Only the answers are compared, as `contested` may differ: once 'Ladders' is in both, nothing
  // is contested any more.
  expect(names(again.said.result_data)).toEqual(expected)
})

test('whom it is about joins as well, and what the form does not ask for is no news', () => {
  const before = { result_data: [], client: { id: 1 }, asset: { id: 5 } }
  // There is no `asset` here, so the one of `before` stands in for it and the newest asset, 6,
  // wins.
  const own = { result_data: [], client: { id: 2, label: 'Harbour' }, worker: null }
  const newest = { result_data: [], client: { id: 1 }, asset: { id: 6, label: 'Crane' }, worker: null }
  expect(joinSaid({ before, own, newest }).said).toMatchObject({
    client: { id: 2, label: 'Harbour' },
    asset: { id: 6, label: 'Crane' },
    worker: null,
  })
  // Asset 6 is not 5, yet `isAlike` passes over a subject that `own` leaves undefined. Worker 3
  // does count in the next line: `own` has null there, which compares as 0.
  expect(hasNews({ before, own, newest })).toBe(false)
  expect(hasNews({ before, own, newest: { ...newest, worker: { id: 3 } } })).toBe(true)
})
