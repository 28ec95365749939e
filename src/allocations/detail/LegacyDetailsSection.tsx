import { DetailRowList, type DetailRow } from '#/components/classic/DetailRowList'
import type { LegacyAllocation } from '#/data/queryapi/records'
import { orderStatusLabel } from '#/foundation/texts/statusLabels'
import { statusPaletteColor } from '#/foundation/theme/statusPaletteColor'
import { openDirections } from '#/state/media'
import { makeFormattedDate, timeRangeText } from '#/util/dates'
import { orderTaskLabel } from '#/util/orderTaskLabel'
import './detail.css'

export const LegacyDetailsSection = ({ allocation }: { allocation: LegacyAllocation }) => (
  <DetailRowList rows={detailsOf(allocation)} />
)

function detailsOf(allocation: LegacyAllocation): DetailRow[] {
  const { status, date, order, order_task } = allocation
  return [
    {
      label: 'Status',
      text: (
        <span className="status-chip" style={{ backgroundColor: statusPaletteColor(status.name) }}>
          {orderStatusLabel(status)}
        </span>
      ),
    },
    {
      label: 'ShiftDate',
      text: makeFormattedDate(date, 'date').as('longStringDate'),
      secondary: timeRangeText(allocation),
    },
    { label: 'Client', text: order?.client?.name, emptyText: 'No Client' },
    { label: 'Project', text: order?.project?.name },
    { label: 'Order', text: order && String(order.id), emptyText: 'No order' },
    { label: 'WO', text: order?.job_number },
    { label: 'PO', text: order?.purchase_order_number },
    { label: 'Task', text: orderTaskLabel(order_task) },
    placeRow('Location 1', order?.location, order?.geolocation),
    placeRow('Location 2', order?.location2, order?.geolocation2),
    { label: 'Job description', text: order?.description },
    { label: 'Comments', text: order?.comments },
  ]
}

function placeRow(
  label: string,
  text: string | null | undefined,
  position: { latitude: number; longitude: number } | null | undefined,
): DetailRow {
  const button = position?.latitude
    ? { label: 'GetDirections', action: () => openDirections(position.latitude, position.longitude) }
    : undefined
  return { label, text, emptyText: 'allocations.noLocation', button }
}
