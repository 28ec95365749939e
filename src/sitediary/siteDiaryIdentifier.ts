import { DateTime } from 'luxon'
import { encodeGlobalId } from '#/util/globalId'
import type { GetSupervisorSiteDiaryQueryVariables, SiteDiaryIdentifier } from '#/data/dashboard/documents'

export type { SiteDiaryIdentifier }

/** The diary of an order, by its global id, and a date: as it stands in addresses. */
export const formatSiteDiaryIdentifier = (orderId: string | number, date: string): string =>
  `${orderId}_${date}`

export const formatSiteDiaryIdentifierFromOrderDbId = (orderDbId: number, date: string): string =>
  formatSiteDiaryIdentifier(encodeGlobalId('Order', orderDbId)!, date)

/** A global id never holds a "_". */
export function parseSiteDiaryIdentifier(text: string): SiteDiaryIdentifier {
  const [orderId = '', date = ''] = text.split('_')
  return { orderId, date }
}

/** With what every screen of a diary reads it. */
export const getSiteDiaryQueryVariables = (
  siteDiaryIdentifier: SiteDiaryIdentifier,
): GetSupervisorSiteDiaryQueryVariables => ({
  siteDiaryIdentifier,
  // Up to which day the progress counts that was made before.
  oneDayBefore: DateTime.fromISO(siteDiaryIdentifier.date).minus({ days: 1 }).toISODate()!,
  includeAssetTrackingAllocations: true,
})
