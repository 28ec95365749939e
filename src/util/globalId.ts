/** The dashboard API's global id of a record, or null when it can't be written. */
export function encodeGlobalId(typeName: string, id: string | number): string | null {
  try {
    return btoa(`${typeName}:${id}`)
  } catch {
    return null
  }
}

/** The database id inside a global id: null for a text that is none, NaN for one without an id. */
export function decodeGlobalId(globalId: string): number | null {
  try {
    return Number(atob(globalId).split(':')[1] ?? NaN)
  } catch {
    return null
  }
}
