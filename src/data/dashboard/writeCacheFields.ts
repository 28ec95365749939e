import { dashboardCache } from './dashboardCache'

/** Sets fields of a cached record as they are to be stored. What the record does not hold yet is not added. */
export const writeCacheFields = (id: string, fields: Readonly<Record<string, unknown>>): boolean =>
  dashboardCache().modify({
    id,
    fields: (stored, { fieldName }) => (fieldName in fields ? fields[fieldName] : stored),
  })
