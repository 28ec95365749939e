/*
 * Picks from rows in memory those that a caller's list arguments ask for, then orders them and
 * cuts out a page. A row's values are reached through `valueOf` alone, so the rows may have any
 * shape. Conditions with null are dropped first, then each row is tested by id, `exact`, `range`
 * and `fuzzy`, the cheap refusals before the texts. Sorting comes before paging, since a page is a
 * stretch of the sorted list. The given array stays as it was.
 */
import { DateTime } from 'luxon'
import { Refusal } from '../http'

export interface ListArguments {
  id?: unknown
  exact?: Record<string, unknown> | null
  fuzzy?: Record<string, unknown> | null
  range?: Record<string, { from?: string; to?: string }> | null
  options?: ListOptions | null
}

/**
 * `page` counts from 0. `matches_any` lists names of `fuzzy` conditions, one inner list for each
 * group. `extra` asks for one row beyond the limit, whose presence tells that another page
 * follows.
 */
interface ListOptions {
  page?: number
  limit?: number
  order_by?: { field: string; direction?: 'ascending' | 'descending' }[] | null
  where_format?: 'and' | 'or'
  matches_any?: string[][]
  extra?: boolean
}

/**
 * Has to be caught before `slice`, which counts a negative end from the back: page 0 would become
 * slice(0, -69) and lose the last 69 rows.
 */
const ALL_ROWS = -69
const PAGE = 25

/**
 * Filters, sorts and pages. `exact` and `range` always hold; `where_format` joins only the `fuzzy` terms, and a group of
 * `matches_any` counts as one term. `valueOf` gives what a row holds under a condition's name.
 */
export function selectRows<Row>(
  rows: Row[],
  { id, exact, fuzzy, range, options }: ListArguments,
  valueOf: (row: Row, name: string) => unknown,
  /** Where date-times without an offset are meant. */
  zone: string,
): Row[] {
  const conditions = entries(exact)
  const bounds = entries(range)
  const terms = entries(fuzzy)
  const groups = options?.matches_any ?? []
  const found = rows.filter((row) => {
    // Compared as texts, so 7 and "7" find the same row.
    if (id != null && String(valueOf(row, 'id')) !== String(id)) return false
    if (!conditions.every(([name, wanted]) => equals(valueOf(row, name), wanted))) return false
    if (!bounds.every(([name, bound]) => within(valueOf(row, name), bound, zone))) return false
    const holds = ([name, text]: [string, unknown]) => contains(valueOf(row, name), text)
    // A group whose names have no term comes out empty and is filtered out below; `some` on it
    // would be false and fail every row under "and".
    const grouped = groups.map((names) => terms.filter(([name]) => names.includes(name)))
    const single = terms.filter(([name]) => !groups.flat().includes(name))
    const answers = [
      ...grouped.filter((group) => group.length).map((group) => group.some(holds)),
      ...single.map(holds),
    ]
    // Without any term "or" falls through to `every`, which is true for an empty list; `some`
    // would be false and drop all rows.
    return options?.where_format === 'or' && answers.length ? answers.some(Boolean) : answers.every(Boolean)
  })
  // Without `options` all found rows come back in their given order; an empty `options` already
  // cuts them to 25.
  return options ? page(sort(found, options.order_by ?? [], valueOf), options) : found
}

/** A condition with null is one that the caller left out. */
const entries = <T>(conditions: Record<string, T> | null | undefined) =>
  Object.entries(conditions ?? {}).filter(([, wanted]) => wanted !== null && wanted !== undefined)

/**
 * Lists on either side mean any: wanted ["a", "b"] holds for a value ["b", "c"], while an empty
 * wanted list holds for nothing. The wanted list is opened first, so each later step sees a single
 * wanted value.
 */
function equals(value: unknown, wanted: unknown): boolean {
  if (Array.isArray(wanted)) return wanted.some((one) => equals(value, one))
  if (Array.isArray(value)) return value.some((one) => equals(one, wanted))
  // Only the named parts count: { id: 5 } holds for { id: 5, label: "x" }. `Object(value)` lets a
  // null value be read as an object without parts instead of throwing.
  if (typeof wanted === 'object')
    return entries(wanted as Record<string, unknown>).every(([name, part]) =>
      equals(Object(value)[name], part),
    )
  // Takes the day as written, whatever the offset: "2024-03-01T01:00:00+10:00" is on 2024-03-01,
  // though still in February by UTC.
  if (isDate(wanted) && typeof value === 'string') return value.slice(0, 10) === wanted
  return String(value ?? '') === String(wanted)
}

/**
 * Null reads as an empty text, and an empty search text is found in every value.
 */
const contains = (value: unknown, text: unknown): boolean =>
  String(value ?? '')
    .toLowerCase()
    .includes(String(text).toLowerCase())

const isDate = (value: unknown) => typeof value === 'string' && /^\d{4}-\d\d-\d\d$/.test(value)

/** A bound that is only a date holds for the written day, the last day as a whole. */
function within(value: unknown, { from, to }: { from?: string; to?: string }, zone: string): boolean {
  // A row without a text here falls out as soon as its name has a range.
  if (typeof value !== 'string') return false
  const compared = (bound: string) => {
    if (isDate(bound)) return value.slice(0, 10).localeCompare(bound)
    // Times are compared as instants, so the two sides may carry different offsets.
    return moment(value, zone) - moment(bound, zone)
  }
  return (!from || compared(from) >= 0) && (!to || compared(to) <= 0)
}

/**
 * The zone matters just for a text without its own offset. An invalid time would give NaN, for
 * which both comparisons are false, and the rows would vanish silently; the refusal prevents that.
 */
function moment(text: string, zone: string): number {
  const time = DateTime.fromISO(text, { zone })
  if (!time.isValid) throw new Refusal(400, `"${text}" is not a date`)
  return time.toMillis()
}

function sort<Row>(
  rows: Row[],
  keys: NonNullable<ListOptions['order_by']>,
  valueOf: (row: Row, name: string) => unknown,
): Row[] {
  // The first key that tells two rows apart decides. Rows equal under all keys keep their order,
  // so pages don't shift between calls.
  return rows.toSorted((a, b) => {
    for (const { field, direction } of keys) {
      const order = compare(valueOf(a, field), valueOf(b, field))
      if (order) return direction === 'descending' ? -order : order
    }
    return 0
  })
}

function compare(a: unknown, b: unknown): number {
  // Null goes last, and first when the direction is descending, since `sort` negates the result.
  if (a == null || b == null) return Number(a == null) - Number(b == null)
  // Numbers go by size, 9 before 10; as texts 10 would come first.
  return typeof a === 'number' && typeof b === 'number' ? a - b : String(a).localeCompare(String(b))
}

/**
 * Page 2 with limit 10 takes rows 20 to 29, and row 30 too with `extra`. A page past the end is
 * empty.
 */
function page<Row>(rows: Row[], { page: index = 0, limit = PAGE, extra = false }: ListOptions): Row[] {
  if (limit === ALL_ROWS) return rows
  return rows.slice(index * limit, index * limit + limit + Number(extra))
}
