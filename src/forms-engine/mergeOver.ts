type PlainRecord = Record<string, unknown>

const isRecord = (value: unknown): value is PlainRecord =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/** Lays a record over another one at every depth. Lists are taken whole: an answer that is gone must not come back. */
export function mergeOver<Over extends object>(base: object | null | undefined, over: Over): Over {
  const merged: PlainRecord = { ...base }
  for (const [key, value] of Object.entries(over)) {
    const before = merged[key]
    merged[key] = isRecord(before) && isRecord(value) ? mergeOver(before, value) : value
  }
  return merged as Over
}
