type Simple = string | number | boolean | null | undefined | Callable
type Callable = ((...given: never) => unknown) | (abstract new (...given: never) => unknown)
/** What a value becomes when it is stored: a moment, say, is a text. */
export type Plain<Value> = Value extends Simple
  ? Value
  : Value extends { toJSON(...given: never): infer Told }
    ? Plain<Told>
    : { -readonly [Field in keyof Value]: Plain<Value[Field]> }

/**
 * A copy of plain data, by the rules of JSON: observables, proxies and records with their own `toJSON`
 * become what they stand for; functions and absent fields are left out.
 */
export function plainCopy<Value>(value: Value): Plain<Value>
export function plainCopy(value: unknown): unknown {
  if (typeof value === 'function' || typeof value === 'symbol') return undefined
  if (typeof value === 'number') return Number.isFinite(value) ? value : null
  if (value === null || typeof value !== 'object') return value
  const { toJSON } = value as { toJSON?: unknown }
  if (typeof toJSON === 'function') return plainCopy(toJSON.call(value))
  if (Array.isArray(value)) return value.map((entry) => plainCopy(entry) ?? null)
  // Not by assignment: a field named "__proto__" would be lost.
  return Object.fromEntries(
    Object.entries(value)
      .map(([name, field]) => [name, plainCopy(field)] as const)
      .filter(([, copy]) => copy !== undefined),
  )
}
