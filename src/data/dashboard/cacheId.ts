/** The name of a record in the dashboard cache, e.g. "Timesheet:42". */
export const cacheId = (typeName: string, key: string | number): string => `${typeName}:${key}`

/** The key inside a record's name. */
export const cacheKey = (id: string): string => id.slice(id.indexOf(':') + 1)
