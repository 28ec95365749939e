import { expect, test, vi } from 'vitest'
import { filled, id, json, list, orElse, record, table, text, whole } from './parsers'

const rows = list(record({ id, names: orElse(list(text), () => []) }))

test.each<[string, (given: unknown) => unknown, unknown, unknown]>([
  [
    'leaves out what can’t be used',
    rows,
    [null, { id: 1, names: ['a', 2] }, [], {}],
    [{ id: 1, names: ['a'] }],
  ],
  ['completes what lacks a list', rows, [{ id: 1, more: 1 }], [{ id: 1, more: 1, names: [] }]],
  ['takes no table for a list', rows, { 0: { id: 1 } }, undefined],
  ['takes no list for a table', table(text), ['a'], undefined],
  [
    'keeps a field of any name',
    table(text),
    JSON.parse('{"__proto__":"a","b":null}'),
    Object.fromEntries([['__proto__', 'a']]),
  ],
  ['reads a text of JSON', json(table(text)), '{"a":"b"}', { a: 'b' }],
  ['takes half a text for nothing', json(table(text)), '{"a":', undefined],
  ['takes what is left empty for nothing', filled(list(text)), [null], undefined],
  ['takes all or nothing', whole(list(text)), ['a', null], undefined],
])('%s', (_, parse, given, usable) => {
  vi.spyOn(console, 'error').mockReturnValue()
  expect(parse(given)).toEqual(usable)
})

test('gives back the very same value when all of it is usable', () => {
  const given = [{ id: 1, names: ['a'] }]
  expect(rows(given)).toBe(given)
})
