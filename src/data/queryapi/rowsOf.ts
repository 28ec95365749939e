import { Fragment, Leaf, number, text, type Fields } from './fragment'

/** What came for a field, as its type has it: an empty list for none, and a number for its text. */
function fit(kind: unknown, value: unknown): unknown {
  if (Array.isArray(kind)) return listOf(value).map((row) => fit(kind[0], row))
  if (value === null || value === undefined) return value
  if (kind === number && typeof value === 'string' && value.trim()) return Number(value)
  if (kind === text && typeof value === 'number') return String(value)
  if (kind instanceof Leaf || typeof value !== 'object') return value
  const record: Record<string, unknown> = { ...value }
  for (const [field, its] of Object.entries(kind instanceof Fragment ? kind.shape : (kind as Fields))) {
    // "label: name" and "name @resize(...)" answer under their first word.
    const [key = field] = /^\w+/.exec(field) ?? []
    if (key in record) record[key] = fit(its, record[key])
  }
  return record
}

const listOf = (value: unknown): unknown[] =>
  [value].flat().filter((row) => row !== null && row !== undefined)

/** The records of an answer's list; with a fragment each has the fields that its type promises. */
export const rowsOf = <Row>(answered: unknown, selects?: unknown): Row[] =>
  listOf(answered).map((row) => (selects instanceof Fragment ? fit(selects, row) : row) as Row)
