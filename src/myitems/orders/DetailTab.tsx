import { DetailRowList, type DetailRow } from '#/components/classic/DetailRowList'
import type { Order } from '#/data/queryapi/records'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { openDirections } from '#/state/media'
import { makeFormattedDate } from '#/util/formattedDate'
import { OrderStatusSelect } from './OrderStatusSelect'
import { useOrderStatus } from './useOrderStatus'

/** What an order is about, and its status to change. */
export function DetailTab({ order }: { order: Order }) {
  const { isSaving, changeStatus } = useOrderStatus(order)
  const isNamed = FeatureFlags.order_v2.isEnabled()
  return (
    <DetailRowList
      rows={[
        {
          label: 'Status',
          text: <OrderStatusSelect selected={order.status} isSaving={isSaving} onSelect={changeStatus} />,
        },
        { label: 'StartDate', text: longDate(order.start_date) },
        { label: 'EndDate', text: longDate(order.end_date) },
        { label: 'Client', text: order.client?.name, emptyText: 'myitems.myorders.noClient' },
        { label: 'Project', text: order.project?.name },
        { label: 'Owner', text: order.owner?.full_name },
        { label: 'Supplier', text: order.supplier?.name },
        { ...placeRow('Location 1', order.location, order.geolocation), emptyText: noLocation },
        placeRow('Location 2', order.location2, order.geolocation2),
        {
          label: isNamed ? 'myitems.myorders.label.orderName' : 'Job description',
          text: order.description,
        },
        { label: isNamed ? 'Description' : 'Comments', text: order.comments },
      ]}
    />
  )
}

const longDate = (date: string | null) => date && makeFormattedDate(date).as('longStringDate')

const noLocation = 'allocations.noLocation'

const placeRow = (label: string, text: string | null, place: Order['geolocation']): DetailRow => ({
  label,
  text,
  // The way there is worth a row of its own.
  emptyText: place?.latitude ? noLocation : undefined,
  button: place?.latitude
    ? { label: 'GetDirections', action: () => openDirections(place.latitude, place.longitude) }
    : undefined,
})
