import { makeFormattedDate } from '#/util/formattedDate'
import { normalisePhoneNumber } from '#/util/normalisePhoneNumber'
import { orderTaskLabel, type LabelledOrderTask } from '#/util/orderTaskLabel'
import type { CardGroup } from './CardItem'
import { makeClientRow, makeEmailRow, makePhoneRow, makeTimeRangeRow, type ForClient } from './cardRows'

/** What the cards read of an allocation; lists ask the query API for more or less of it. */
export interface ListedAllocation {
  id: number
  date: string
  start_time: string
  end_time: string
  check_in_time?: string | null
  check_out_time?: string | null
  status?: { name: string } | null
  user?: {
    full_name: string
    user_pic?: string | null
    contact_number?: string | null
    email?: string | null
  } | null
  order?: (ForClient & { id: number; location?: string | null }) | null
  order_task?: LabelledOrderTask | null
  my_assets?: readonly { asset?: { name: string } | null }[] | null
}

/** Every row that an allocation's card may have; lists choose among them. */
export function allocationRows({ user, order, order_task, my_assets, ...shift }: ListedAllocation) {
  return {
    user: {
      label: 'Name',
      text: user?.full_name,
      thumbnail: { imageUrl: user?.user_pic, text: user?.full_name },
    },
    phone: makePhoneRow(() => normalisePhoneNumber(user?.contact_number), 'Mobile', 'phoneMobile'),
    email: makeEmailRow(() => user?.email),
    order: { label: 'Order', text: order && `# ${order.id}`, icon: 'order' },
    client: makeClientRow(order),
    location: { label: 'Location', text: order?.location, icon: 'location' },
    task: { label: 'Task', text: orderTaskLabel(order_task), icon: 'task' },
    assets: {
      label: 'Assets',
      text: my_assets?.flatMap(({ asset }) => asset?.name ?? []).join(', '),
      icon: 'asset',
    },
    time: makeTimeRangeRow(
      () => shift.start_time,
      () => shift.end_time,
      'ShiftDuration',
    ),
  } as const
}

type Cards = CardGroup['cards']

/** The cards of each day under its long date, in the order given; whoever is at work stands first. */
export function cardsByDay<Allocation extends ListedAllocation>(
  allocations: readonly Allocation[],
  toCard: (allocation: Allocation) => Cards[number],
): Map<string, Cards> {
  const days = new Map<string, Cards>()
  for (const allocation of allocations) {
    const day = makeFormattedDate(allocation.date).as('longStringDate')
    const others = days.get(day) ?? []
    const isAtWork = allocation.check_in_time && !allocation.check_out_time
    const card = toCard(allocation)
    days.set(day, isAtWork ? [card, ...others] : [...others, card])
  }
  return days
}
