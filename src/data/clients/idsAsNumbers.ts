export const isIdName = (name: string) => /^id$|_id$|Id$/.test(name)

/** The same data, with numbers for ids that came as texts: what is looked for by its id has a number on the device. */
export function idsAsNumbers(data: unknown, name = ''): unknown {
  if (typeof data === 'string') return isIdName(name) && /^[1-9]\d{0,14}$/.test(data) ? Number(data) : data
  // An answer goes back to the server as it came: it names its question as the form does.
  if (typeof data !== 'object' || !data || 'field_id' in data) return data
  if (Array.isArray(data)) return data.map((one) => idsAsNumbers(one))
  return Object.fromEntries(Object.entries(data).map(([key, value]) => [key, idsAsNumbers(value, key)]))
}
