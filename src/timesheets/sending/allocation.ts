import type { CoordinatesInput } from '#/data/dashboard/documents'
import { trackingFields } from '#/data/dashboard/cache/ownChanges'
import { cacheId, cacheKey } from '#/data/dashboard/cacheId'
import { patchRecord } from '#/data/dashboard/patchRecord'
import type { TimesheetInput } from './trackSent'

/** The allocation's side of a timesheet that was made here: it is checked in, and belongs to this timesheet. */
export function linkAllocation(timesheet: string, input: Partial<TimesheetInput>): void {
  const { allocationId, checkedInAt, timezone, coordinates, checkout } = input
  const point = (place: CoordinatesInput | null | undefined) =>
    place && { __typename: 'Coordinates', ...place }
  patchRecord(cacheId('TrackingAllocation', String(allocationId)), {
    timesheetGlobalId: cacheKey(timesheet),
    ...(checkedInAt && {
      checkedInAt,
      checkedInAtTz: timezone ?? null,
      checkedInCoordinates: point(coordinates) ?? null,
    }),
    ...(checkout && {
      checkedOutAt: checkout.checkedOutAt,
      checkedOutAtTz: checkout.timezone ?? null,
      checkedOutCoordinates: point(checkout.coordinates) ?? null,
    }),
  })
}

/** Nobody has worked on it yet. */
export const resetAllocation = (id: string): boolean =>
  patchRecord(
    cacheId('TrackingAllocation', id),
    Object.fromEntries(trackingFields.map((field) => [field, null])),
  )
