// @vitest-environment node
import { expect, test } from 'vitest'
import { Refusal } from '../http'
import { selectRows, type ListArguments } from './conditions'
import { execute, RefusalWithData, type Fields } from './execute'

const roots: Record<'query' | 'mutation', Fields> = {
  query: {
    Orders: ({ id }: { id?: number }) =>
      [1, 2]
        .filter((one) => !id || one === id)
        .map((one) => ({ id: one, name: `Order ${one}`, picture: '/p?s=1' })),
    Forms: [{ display_meta: { fields: [{ id: 1 }] } }],
  },
  mutation: {
    Locks: {
      create: () => {
        throw new Refusal(409, 'Taken')
      },
      save: () => {
        throw new RefusalWithData(409, 'Overlaps', { rows: [{ id: 7 }] })
      },
    },
  },
}

test('honours aliases, fragments, arguments, sizes and whole JSON', () => {
  const query = `
    query getOrder($id: Int!, $unused: Order_Exact) {
      One: Orders(id: $id) { ...orderFragment }
      Forms { display_meta }
    }
    fragment orderFragment on Order { label: name thumbnail: picture @resize(width: 64, height: 32) }`
  expect(execute({ query, variables: { id: 2, stray: 1 } }, roots)).toEqual({
    data: {
      One: [{ label: 'Order 2', thumbnail: '/p?s=1&width=64&height=32' }],
      Forms: [{ display_meta: { fields: [{ id: 1 }] } }],
    },
  })
})

test.each([
  ['query { Orders { color } }', 'Cannot query field "color" at Orders.0.color.'],
  ['query { Orders { ...gone } }', 'Unknown fragment "gone".'],
  ['query a($id: Int!) { Orders(id: $id) { id } }', 'Variable "$id" of a required type was not provided.'],
  ['query {', 'Syntax Error: Expected Name, found <EOF>.'],
])('refuses %s', (query, message) => {
  expect(execute({ query }, roots)).toEqual({ errors: [{ message }] })
})

test('a refusal leaves its field empty, or tells something in its place', () => {
  expect(execute({ query: 'mutation { Locks { create { id } save { rows { id } } } }' }, roots)).toEqual({
    data: { Locks: { create: null, save: { rows: [{ id: 7 }] } } },
    errors: [
      { message: 'Taken', path: ['Locks', 'create'] },
      { message: 'Overlaps', path: ['Locks', 'save'] },
    ],
  })
})

const rows = [
  { id: 1, client: 'Acme', job: 'A1', status: 'new', at: '2024-05-06T23:30:00+10:00' },
  { id: 2, client: 'Bolt', job: 'A2', status: 'confirmed', at: '2024-05-07T06:00:00+10:00' },
  { id: 3, client: 'Acme', job: 'B3', status: 'confirmed', at: '2024-05-08T06:00:00+10:00' },
]
test.each<[string, ListArguments, number[]]>([
  ['a list means any of it', { exact: { status: ['new', 'declined'] } }, [1]],
  [
    '"or" joins only the texts',
    { exact: { status: 'confirmed' }, fuzzy: { client: 'acme', job: 'a' }, options: { where_format: 'or' } },
    [2, 3],
  ],
  ['"and" wants every text', { fuzzy: { client: 'acme', job: 'a' }, options: { where_format: 'and' } }, [1]],
  [
    'a group counts once',
    { fuzzy: { client: 'b', job: 'b', status: 'conf' }, options: { matches_any: [['client', 'job']] } },
    [2, 3],
  ],
  ['a last date holds to its end', { range: { at: { from: '2024-05-06', to: '2024-05-07' } } }, [1, 2]],
  ['a time without offset is the caller’s', { range: { at: { from: '2024-05-06T20:00:00' } } }, [2, 3]],
  [
    'sorted, one page and one more',
    { options: { order_by: [{ field: 'id', direction: 'descending' }], limit: 1, extra: true } },
    [3, 2],
  ],
  ['the second page', { options: { limit: 2, page: 1 } }, [3]],
  ['all rows', { options: { limit: -69, page: 0 } }, [1, 2, 3]],
])('%s', (_, args, ids) => {
  const found = selectRows(rows, args, (row, name) => row[name as keyof typeof row], 'UTC')
  expect(found.map(({ id }) => id)).toEqual(ids)
})
