import { DateTime } from 'luxon'
import { useRef } from 'react'
import { DateBar } from '#/components/kit/DateBar'
import { Page } from '#/components/kit/Page'
import { PagedRows } from '#/components/kit/PagedRows'
import { usePagedList } from '#/components/kit/usePagedList'
import { workerOrdersByDate } from '#/data/dashboard/documents'
import { t } from '#/foundation/texts/translator'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { RouteStore } from '#/state/navigation/RouteStore'
import { useKeptDay } from '#/state/selectedDate'
import { useUpdateEffect } from '#/util/useUpdateEffect'
import { selectedOrdersDate } from './selectedOrdersDate'
import { WorkerOrderCard, WorkerOrderCardSkeleton } from './WorkerOrderCard'

const openShifts = (orderId: string) => {
  if (FeatureFlags.worker_can_request_shifts.isEnabled())
    RouteStore.push('/orders/:orderId/worker-shift-requests', { orderId })
}

/** The orders of a day, whoever works on them. */
export function Orders() {
  const day = useKeptDay(selectedOrdersDate)
  const date = day.toISODate()!
  const list = usePagedList(workerOrdersByDate, { date }, (data) => data.workerOrders)
  const top = useRef<HTMLDivElement>(null)
  useUpdateEffect(() => void top.current?.scrollIntoView(), [date])
  return (
    <Page
      title={t('orders.title')}
      onRefresh={list.refetch}
      toolbar={
        <DateBar
          date={day}
          onDateSelected={selectedOrdersDate}
          onTodayClicked={() => selectedOrdersDate(DateTime.now())}
        />
      }
    >
      <div ref={top}>
        <PagedRows
          list={list}
          errorMessage={t('orders.error')}
          emptyMessage={t('orders.noItems')}
          placeholder={[1, 2].map((card) => (
            <WorkerOrderCardSkeleton key={card} />
          ))}
        >
          {list.nodes.map((order) => (
            <WorkerOrderCard key={order.id} order={order} onShiftsClick={() => openShifts(order.id)} />
          ))}
        </PagedRows>
      </div>
    </Page>
  )
}
