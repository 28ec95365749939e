import { allocationRows, cardsByDay } from '#/components/classic/cards/allocationCards'
import type { CardGroup, CardRows } from '#/components/classic/cards/CardItem'
import type { LegacyAllocation } from '#/data/queryapi/records'
import { t } from '#/foundation/texts/translator'
import { statusPaletteColor } from '#/foundation/theme/statusPaletteColor'
import { makeFormattedDate } from '#/util/dates'
import { AllocationActionButtons } from '../operations/AllocationActionButtons'
import { daysOfWeek } from './isoWeek'

/** Names the day's group, and is its element's id. */
export const titleOfDay = (date: string): string => makeFormattedDate(date).as('longStringDate')

/** The seven days of a week with their cards; whoever is at work stands first. */
export function groupAllocationsByWeekDay(
  allocations: readonly LegacyAllocation[],
  onAllocationChange: () => void,
  date: string,
): CardGroup[] {
  const cards = cardsByDay(allocations, (allocation) => {
    const { id, order_task, status } = allocation
    return {
      key: String(id),
      rows: weekRows(allocation),
      rowDividers: false,
      onClick: { location: '/allocation/:id', params: { id } },
      actions: order_task?.task && (
        <AllocationActionButtons allocation={allocation} onAllocationChange={onAllocationChange} />
      ),
      statusColor: statusPaletteColor(status.name),
    }
  })
  return daysOfWeek(date).map((day) => {
    const groupTitle = titleOfDay(day)
    return { groupTitle, cards: cards.get(groupTitle) ?? [], noMarginTop: true }
  })
}

function weekRows(allocation: LegacyAllocation): CardRows {
  const { client, location, task, assets, time } = allocationRows(allocation)
  const { order } = allocation
  const number = order?.job_number
  return [
    order && {
      label: t('allocations.list.orderNumber', order.id),
      text: order.description || ' ',
      secondaryText: number && t('allocations.list.orderJobNumber', number),
      icon: 'order',
    },
    client,
    location,
    task,
    assets,
    time,
  ]
}
