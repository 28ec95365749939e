/*
 * Turns allocations into cards grouped by day and hands them to GroupedCardList. Empty entries are
 * dropped first, then cardsByDay gets a callback that builds the card of an allocation, and its
 * pairs of day title and cards become the groups. Loading state, limit and empty message pass
 * through in the remaining props.
 */
import type { ReactElement } from 'react'
import { statusPaletteColor } from '#/foundation/theme/statusPaletteColor'
import type { ClickTarget } from '#/state/navigation/toClickAction'
import type { IconName } from '../iconPictures'
import { allocationRows, cardsByDay, type ListedAllocation } from './allocationCards'
import type { CardRows } from './CardItem'
import { GroupedCardList } from './GroupedCardList'

interface ShownRows {
  userRow?: boolean
  contactDetails?: boolean
  orderRows?: boolean
  assetRow?: boolean
}

export interface AllocationCardListProps<Allocation extends ListedAllocation> {
  /** In the order of their dates. */
  allocations: readonly (Allocation | null | undefined)[]
  isLoading?: boolean
  icon?: IconName
  limit?: number
  /** A translation key. */
  customEmptyMessage?: string
  /** What is left out does not show. */
  show?: ShownRows
  /** The buttons of an allocation. */
  allocationActions?: (allocation: Allocation) => ReactElement
  /** Where the card of this allocation leads. */
  onAllocationClick?: (id: number) => ClickTarget
}

/** Allocations as cards, day by day. */
export function AllocationCardList<Allocation extends ListedAllocation>({
  allocations,
  icon,
  show = { userRow: true, orderRows: true, assetRow: true },
  allocationActions,
  onAllocationClick,
  ...list
}: AllocationCardListProps<Allocation>) {
  // Without a task the actions stay empty and allocationActions is not called. onAllocationClick,
  // however, is called while the cards are being built, not on a tap, so it must return the target
  // and not navigate itself.
  const days = cardsByDay(
    allocations.filter((allocation) => !!allocation),
    (allocation) => ({
      key: String(allocation.id),
      rows: chooseRows(allocation, show),
      rowDividers: false,
      actions: allocation.order_task?.task && allocationActions?.(allocation),
      onClick: onAllocationClick?.(allocation.id),
      statusColor: statusPaletteColor(allocation.status?.name ?? ''),
    }),
  )
  const groups = [...days].map(([groupTitle, cards]) => ({ groupTitle, cards, noMarginTop: true }))
  return <GroupedCardList {...list} cards={groups} loadingIcon={icon} />
}

/**
 * Unwanted rows stay in the array as false or undefined, and InformationCard filters them out. The
 * user row comes once even if both of its flags are set; task and time depend on no flag. With
 * only contactDetails the order is user, phone, email, task, time.
 */
function chooseRows(allocation: ListedAllocation, show: ShownRows): CardRows {
  const { userRow, contactDetails, orderRows, assetRow } = show
  const { user, phone, email, order, client, location, task, assets, time } = allocationRows(allocation)
  return [
    (userRow || contactDetails) && user,
    ...(contactDetails ? [phone, email] : []),
    ...(orderRows ? [order, client, location] : []),
    task,
    assetRow && assets,
    time,
  ]
}
