import type { CoordinatesInput } from '#/data/dashboard/documents'
import { cacheId } from '#/data/dashboard/cacheId'
import { writeCacheFields } from '#/data/dashboard/writeCacheFields'
import type { TimesheetInput } from './trackSent'

/** A place as the cache keeps it. */
export const toPoint = (place: CoordinatesInput | null | undefined) =>
  place ? { __typename: 'Coordinates', ...place } : null

/** The fields of an allocation that its timesheet fills. */
export const trackingFields: readonly string[] = [
  'checkedInAt',
  'checkedInAtTz',
  'checkedInCoordinates',
  'checkedOutAt',
  'checkedOutAtTz',
  'checkedOutCoordinates',
  'timesheetGlobalId',
]

/** The allocation's side of a timesheet: from when to when it was worked, and where. */
export function fillAllocation(id: string, input: Partial<TimesheetInput>): void {
  const { checkedInAt, timezone, coordinates, checkout } = input
  writeCacheFields(cacheId('TrackingAllocation', id), {
    ...(checkedInAt && {
      checkedInAt,
      checkedInAtTz: timezone ?? null,
      checkedInCoordinates: toPoint(coordinates),
    }),
    ...(checkout && {
      checkedOutAt: checkout.checkedOutAt,
      checkedOutAtTz: checkout.timezone ?? null,
      checkedOutCoordinates: toPoint(checkout.coordinates),
    }),
  })
}

/** Nobody has worked on it yet. */
export const resetAllocation = (id: string): boolean =>
  writeCacheFields(
    cacheId('TrackingAllocation', id),
    Object.fromEntries(trackingFields.map((field) => [field, null])),
  )
