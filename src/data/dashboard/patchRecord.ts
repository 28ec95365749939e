import type { StoreObject } from '@apollo/client'
import { dashboardCache } from './dashboardCache'

/** Sets fields of a cached record as they are to be stored. What the record does not hold yet is not added. */
export const patchRecord = (id: string, fields: Readonly<Record<string, unknown>>): boolean =>
  dashboardCache().modify({
    id,
    fields: (stored, { fieldName }) => (fieldName in fields ? fields[fieldName] : stored),
  })

/** The same for an object that names its record itself. For plain fields only: lists of records keep their old ones. */
export function writeCacheFields(object: StoreObject): void {
  const id = dashboardCache().identify(object)
  if (id) patchRecord(id, object)
}
