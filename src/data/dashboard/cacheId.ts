import { makeLocalOnlyId } from '#/util/localIds'

/** The name of a record in the dashboard cache, e.g. "Timesheet:42". */
export const cacheId = (typeName: string, key: string | number): string => `${typeName}:${key}`

/** The name of a form result that was made on the device. */
export const getFormResultCacheId = (id: number): string => cacheId('FormResult', makeLocalOnlyId(id))

/** The key inside a record's name. */
export const cacheKey = (id: string): string => id.slice(id.indexOf(':') + 1)
