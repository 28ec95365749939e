/** The first and the last day or moment; either may be missing. */
export type DateBounds = readonly [from?: string | null, to?: string | null]

/** When a record was changed last; for one that never was, when it was made. */
export const withModifiedTime = <Row extends { modified_time: string | null; created_time: string | null }>(
  record: Row,
): Row & { modifiedTime: string | null } => ({
  ...record,
  modifiedTime: record.modified_time || record.created_time,
})
