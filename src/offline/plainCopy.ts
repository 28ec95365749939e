/**
 * A copy of plain data, by the rules of JSON: observables, proxies and records with their own `toJSON`
 * become what they stand for; functions and absent fields are left out.
 */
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
