import { idsAsNumbers } from '../clients/idsAsNumbers'
import { Fragment, Leaf, number, text, type Fields } from './fragment'

type Part = readonly [key: string, kind: unknown]

/** What there is to see to in a record of this shape: most of its fields are right as they come. */
const partsOfShape = new WeakMap<Fields, readonly Part[]>()

function partsOf(shape: Fields): readonly Part[] {
  const known = partsOfShape.get(shape)
  if (known) return known
  const parts = Object.entries(shape).flatMap(([field, kind]): Part[] => {
    if (kind instanceof Leaf && kind !== number && kind !== text) return []
    // "label: name" and "name @resize(...)" answer under their first word.
    const [key = field] = /^\w+/.exec(field) ?? []
    return [[key, kind]]
  })
  partsOfShape.set(shape, parts)
  return parts
}

/** What came for a field, as its type has it: an empty list for none, and a number for its text. */
function fit(kind: unknown, value: unknown): unknown {
  if (Array.isArray(kind)) return fitEach(kind[0], listOf(value))
  if (value === null || value === undefined) return value
  if (kind === number && typeof value === 'string' && value.trim()) return Number(value)
  if (kind === text && typeof value === 'number') return String(value)
  if (kind instanceof Leaf || typeof value !== 'object') return value
  let record = value as Record<string, unknown>
  for (const [key, its] of partsOf(kind instanceof Fragment ? kind.shape : (kind as Fields))) {
    if (!(key in record)) continue
    const fitted = fit(its, record[key])
    if (fitted === record[key]) continue
    if (record === value) record = { ...record }
    record[key] = fitted
  }
  return record
}

/** What fits is left as it is: a list may be long. */
function fitEach(kind: unknown, rows: unknown[]): unknown[] {
  const fitted = rows.map((row) => fit(kind, row))
  return fitted.every((row, place) => row === rows[place]) ? rows : fitted
}

const isMissing = (row: unknown) => row === null || row === undefined

function listOf(value: unknown): unknown[] {
  const rows = Array.isArray(value) ? (value as unknown[]) : [value]
  return rows.some(isMissing) ? rows.filter((row) => !isMissing(row)) : rows
}

/** The records of an answer's list; with a fragment each has the fields that its type promises. */
export const rowsOf = <Row>(answered: unknown, selects?: unknown): Row[] =>
  (selects instanceof Fragment ? fitEach(selects, listOf(answered)) : idsAsNumbers(listOf(answered))) as Row[]
