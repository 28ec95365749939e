/*
 * Draws one found order as a single button that leads to the order's details. Client, project,
 * description and dates may each be missing, so the texts are joined from whatever parts exist.
 */
import { DateTime } from 'luxon'
import type { Order } from '#/data/queryapi/records'
import { t } from '#/foundation/texts/translator'
import { statusPaletteColor } from '#/foundation/theme/statusPaletteColor'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { RouteStore } from '#/state/navigation/RouteStore'

/**
 * Null passes through and is left out by the joining: '2024-05-07' becomes '07/05/24', and an
 * order with only a start date shows that date without a dash.
 */
const day = (date: string | null) => date && DateTime.fromISO(date).toFormat('dd/MM/yy')
const joined = (separator: string, ...parts: (string | null | undefined)[]) =>
  parts.filter(Boolean).join(separator)

export function SearchOrderCard({ order }: { order: Order }) {
  const { id, status, client, project, description, start_date, end_date, location } = order
  // The tap is tracked before the route changes; the id fills the ':id' of the path.
  const open = () => {
    LegacyAnalytics.track('Search', 'Results', 'Open Order')
    RouteStore.push('/myitems/orders/:id/details', { id })
  }
  return (
    <button
      type="button"
      className="search-order"
      style={{ borderLeftColor: statusPaletteColor(status?.name ?? '') }}
      onClick={open}
    >
      <span className="search-order-client">{joined(' / ', client?.name, project?.name)}</span>
      <span className="search-order-name">
        {joined(' / ', t('allocations.list.orderNumber', id), description)}
      </span>
      <span>{joined(' - ', day(start_date), day(end_date))}</span>
      <span className="search-order-place">{location || 'Location not available'}</span>
    </button>
  )
}
