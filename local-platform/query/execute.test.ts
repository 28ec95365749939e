// @vitest-environment node
import { buildSchema } from 'graphql'
import { expect, test } from 'vitest'
import { Refusal } from '../http'
import { selectRows, type ListArguments } from './conditions'
import { execute, RefusalWithData, type Fields } from './execute'

/**
 * `resize` must be declared, as the resolver looks it up for each field. `Value` lets any JSON
 * through whole, without a selection of its parts.
 */
const schema = buildSchema(`
  directive @resize(width: Int, height: Int) on FIELD
  scalar Value
  input Order_Exact { name: String }
  type Order { id: Value, name: Value, picture: Value }
  type Taken { rows: [Order] }
  type Query {
    Orders(id: Int, exact: Order_Exact): [Order]
    Form(id: Int!): Value
    lock: Taken
    save: Taken
    broken: Taken
  }`)
/**
 * Has no `broken`, though the schema does: the resolver then throws a plain Error, which `execute`
 * throws on instead of listing it.
 */
const root: Fields = {
  Orders: ({ id }: { id?: number }) =>
    [1, 2]
      .filter((one) => !id || one === id)
      .map((one) => ({ id: one, name: `Order ${one}`, picture: '/p?s=1' })),
  Form: { fields: [{ id: 1 }] },
  lock: () => {
    throw new Refusal(409, 'Taken')
  },
  save: () => {
    throw new RefusalWithData(409, 'Overlaps', { rows: [{ id: 7 }] })
  },
}
/**
 * The spread makes an object even when a test gives no variables.
 */
const run = (query: string, variables?: object) =>
  execute({ query, variables: { ...variables } }, { schema, root })

test('honours aliases, fragments, arguments, sizes and whole JSON', () => {
  const query = `
    query getOrder($id: Int!) {
      One: Orders(id: $id) { ...orderFragment }
      Form(id: 1)
    }
    fragment orderFragment on Order { label: name thumbnail: picture @resize(width: 64, height: 32) }`
  // `stray` is not declared by the query and is ignored. The picture's address already has a "?",
  // so the size is joined with "&".
  expect(run(query, { id: 2, stray: 1 })).toEqual({
    data: {
      One: [{ label: 'Order 2', thumbnail: '/p?s=1&width=64&height=32' }],
      Form: { fields: [{ id: 1 }] },
    },
  })
})

test('a plain server has null in place of an empty list', () => {
  const query = '{ Orders(id: 3) { id } }'
  expect(run(query)).toEqual({ data: { Orders: [] } })
  expect(execute({ query }, { schema, root, isPlain: true })).toEqual({ data: { Orders: null } })
})

test.each([
  ['query { Orders { color } }', 'Cannot query field "color" on type "Order".'],
  ['query { Orders(range: 1) { id } }', 'Unknown argument "range" on field "Query.Orders".'],
  [
    'query a($exact: Task_Exact) { Orders(exact: $exact) { id } }',
    'Unknown type "Task_Exact". Did you mean "Order_Exact"?',
  ],
  [
    'query a($id: String) { Orders(id: $id) { id } }',
    'Variable "$id" of type "String" used in position expecting type "Int".',
  ],
  ['query a($id: Int!) { Form(id: $id) }', 'Variable "$id" of required type "Int!" was not provided.'],
  ['query {', 'Syntax Error: Expected Name, found <EOF>.'],
])('refuses %s', (query, message) => {
  // The last variable case passes validation and is stopped by `executeSync`, which leaves `data`
  // and `path` undefined; `toEqual` counts those as absent.
  expect(run(query)).toEqual({ errors: [{ message }] })
})

test('a refusal leaves its field empty, or tells something in its place', () => {
  // "Overlaps" comes first although `lock` is asked first: the resolver notes it during execution,
  // while the library's own errors are added afterwards.
  expect(run('{ lock { rows { id } } save { rows { id } } }')).toEqual({
    data: { lock: null, save: { rows: [{ id: 7 }] } },
    errors: [
      { message: 'Overlaps', path: ['save'] },
      { message: 'Taken', path: ['lock'] },
    ],
  })
  // A record without one of its fields is this platform's own fault.
  expect(() => run('{ broken { rows { id } } }')).toThrow('Query lacks its field "broken"')
})

/**
 * In UTC these are 13:30 and 20:00 on May 6, and 20:00 on May 7. Row 3 therefore shows whether a
 * date bound goes by the written day, May 8, or by the instant.
 */
const rows = [
  { id: 1, client: 'Acme', job: 'A1', status: 'new', at: '2024-05-06T23:30:00+10:00' },
  { id: 2, client: 'Bolt', job: 'A2', status: 'confirmed', at: '2024-05-07T06:00:00+10:00' },
  { id: 3, client: 'Acme', job: 'B3', status: 'confirmed', at: '2024-05-08T06:00:00+10:00' },
]
// The ids are expected in this order, so the cases check sorting as well. In the "or" case row 1
// matches both texts but still falls out by its status.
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
  // The zone gives the bound without an offset its meaning: 20:00 UTC is exactly row 2's instant,
  // which counts as inside.
  const found = selectRows(rows, args, (row, name) => row[name as keyof typeof row], 'UTC')
  expect(found.map(({ id }) => id)).toEqual(ids)
})
