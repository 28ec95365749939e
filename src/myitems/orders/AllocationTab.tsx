import { DateTime } from 'luxon'
import { useState } from 'react'
import { AllocationCardList } from '#/components/classic/cards/AllocationCardList'
import { getOrderAllocationList } from '#/data/queryapi/reads/allocations'
import type { Order } from '#/data/queryapi/records'
import { t } from '#/foundation/texts/translator'
import { isoDatePart } from '#/util/dates'
import { RecordTab } from '../RecordTab'
import './AllocationTab.css'

/** Who works on an order on one of its days. */
export function AllocationTab({ order }: { order: Order }) {
  const [start, end] = [order.start_date, order.end_date].map((date) => isoDatePart(date ?? ''))
  const [date, setDate] = useState(() => firstDay(start!, end!))
  return (
    <>
      <label className="order-allocations-day">
        {t('myitems.orders.allocation.selectdate')}:
        <input
          type="date"
          required
          value={date}
          min={start}
          max={end}
          onChange={({ target }) => target.value && setDate(target.value)}
        />
      </label>
      <RecordTab params={{ orderId: order.id, date }} read={getOrderAllocationList}>
        {(allocations, isLoading) => (
          <AllocationCardList
            allocations={allocations}
            isLoading={isLoading}
            icon="allocation"
            show={{ userRow: true, assetRow: true }}
          />
        )}
      </RecordTab>
    </>
  )
}

/** Today while the order runs, else its first day. */
function firstDay(start: string, end: string): string {
  const today = DateTime.now().toISODate()
  return !start || (start <= today && today < end) ? today : start
}
