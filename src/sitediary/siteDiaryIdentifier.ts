import { encodeGlobalId } from '#/app/util/globalId'
import type { SiteDiaryIdentifier } from '#/data/dashboard/documents'

export type { SiteDiaryIdentifier }

/** The diary of an order, by its global id, and a date: as it stands in addresses. */
export const formatSiteDiaryIdentifier = (orderId: string, date: string): string => `${orderId}_${date}`

export const formatSiteDiaryIdentifierFromOrderDbId = (orderDbId: number, date: string): string =>
  formatSiteDiaryIdentifier(encodeGlobalId('Order', orderDbId)!, date)

/** A global id never holds a "_". */
export function parseSiteDiaryIdentifier(text: string): SiteDiaryIdentifier {
  const [orderId = '', date = ''] = text.split('_')
  return { orderId, date }
}
