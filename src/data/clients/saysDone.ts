import { isIdName } from './idsAsNumbers'

/**
 * Whether the data of an answer say that a change was carried out: they name its record, or say yes. Errors beside them
 * then only tell that the server couldn't tell everything.
 */
export function saysDone(data: unknown): boolean {
  if (typeof data !== 'object' || !data) return data === true
  const fields = Object.entries(data)
  const ids = fields.filter(([name]) => isIdName(name))
  return ids.length > 0 ? ids.some(([, id]) => !!id) : fields.some(([, value]) => saysDone(value))
}
