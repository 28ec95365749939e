/*
 * Shows the cards for orders that still lack a diary on the chosen day, in two variants that take
 * the same props. One reads orders through a cached dashboard query and opens the newer page by an
 * identifier; the other reads them through a paged fetch and prepares a saved diary under a fresh
 * id. Both go through loading, failure and empty states before they drop the completed orders and
 * render what is left.
 */
import { EmptyStateNotice } from '#/components/classic/EmptyStateNotice'
import { FailedList } from '#/components/classic/lists/FailedList'
import { supervisorOrdersByDate } from '#/data/dashboard/documents'
import { useCachedQuery } from '#/data/dashboard/useCachedQuery'
import { usePagedFetch } from '#/data/queryapi/fetching/usePagedFetch'
import { getSupervisorOrderList } from '#/data/queryapi/reads'
import type { Order } from '#/data/queryapi/records'
import { t } from '#/foundation/texts/translator'
import { createSavedId } from '#/offline/SavedItemsStore'
import {
  formatSiteDiaryIdentifier,
  formatSiteDiaryIdentifierFromOrderDbId,
} from '#/sitediary/siteDiaryIdentifier'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { RouteStore } from '#/state/navigation/RouteStore'
import { prepareNewSiteDiary } from '../loading/newDiary'
import { SiteDiaryLoadingSkeleton } from '../parts/SiteDiaryLoadingSkeleton'
import { trackSiteDiaryEvent } from '../parts/trackSiteDiaryEvent'
import { cardOfOrder } from './diaryCards'
import { SiteDiaryListCard } from './SiteDiaryListCard'

export interface NewDiaryCardsProps {
  /** "YYYY-MM-DD" */
  date: string
  search: string
  /** Orders that have a diary that day. */
  completedOrderIds: ReadonlySet<number>
  /**
   * When true, the notice that nothing is scheduled is held back even if no orders come in.
   */
  hasSavedOrSubmitted: boolean
}

const NothingScheduled = () => <EmptyStateNotice primaryText={t('siteDiary.empty.primary')} />

/** Orders of the day without a diary, for tenants with the newer one. */
export function NewSiteDiaryCards(props: NewDiaryCardsProps) {
  const { date, search, completedOrderIds, hasSavedOrSubmitted } = props
  const { data, loading, refetch } = useCachedQuery(supervisorOrdersByDate, { date, search })
  const orders = data?.supervisorOrders?.edges.map(({ node }) => node) ?? []
  // Data is tested before `loading`, so orders that are already there stay visible while a fetch
  // runs. Skeleton and retry appear only when there is nothing to show.
  if (!data)
    return loading ? (
      <SiteDiaryLoadingSkeleton />
    ) : (
      <FailedList onRetry={() => void refetch().catch(console.error)} />
    )
  // Tests the orders before the completed ones are removed. If three orders are scheduled and all
  // three have a diary, no notice appears and the result is simply an empty list.
  if (!hasSavedOrSubmitted && orders.length === 0) return <NothingScheduled />
  // Two ids are in play: `orderId` is compared with the completed set, while `id` serves as React
  // key and goes into the identifier. They are not interchangeable.
  return orders
    .filter(({ orderId }) => !completedOrderIds.has(orderId))
    .map(({ id, orderId, name, client, project }) => (
      <SiteDiaryListCard
        key={id}
        orderId={orderId}
        orderDescription={name}
        clientName={client?.name ?? undefined}
        projectName={project?.name ?? undefined}
        status="new"
        onClick={() => openCurrentDesign(formatSiteDiaryIdentifier(id, date))}
      />
    ))
}

export const openCurrentDesign = (siteDiaryIdentifier: string): void =>
  RouteStore.push('/siteDiary-next/:siteDiaryIdentifier', { siteDiaryIdentifier })

/** The same for tenants with the order-based diary, which is built from who was to work. */
export function NewOrderSiteDiaryCards(props: NewDiaryCardsProps) {
  const { date, search, completedOrderIds, hasSavedOrSubmitted } = props
  // The flag is worded negatively, so counts are requested while it is off.
  const hasCounts = !FeatureFlags.site_diary_no_allocation_count.isEnabled()
  // The key is built from date and search, the two values that vary in the request. JSON keeps
  // them apart and yields an equal string for equal values, which a new array at each render would
  // not.
  const list = usePagedFetch(
    JSON.stringify([date, search]),
    () => getSupervisorOrderList({ allocationsOnDate: date, search }, hasCounts),
    Infinity,
  )
  // Loading and failure must be ruled out first, because an empty `nodes` means that nothing is
  // scheduled only after a successful fetch.
  if (list.isLoading) return <SiteDiaryLoadingSkeleton />
  if (list.hasFailed) return <FailedList onRetry={() => void list.loadMore()} />
  if (!hasSavedOrSubmitted && list.nodes.length === 0) return <NothingScheduled />
  return list.nodes
    .filter(({ id }) => !completedOrderIds.has(id))
    .map((order) => (
      <SiteDiaryListCard key={order.id} {...cardOfOrder(order, date)} onClick={() => begin(order, date)} />
    ))
}

/** The diary's page opens at once, and waits for its content. */
function begin(order: Order, date: string): void {
  if (FeatureFlags.site_diary_v3.isEnabled())
    return openCurrentDesign(formatSiteDiaryIdentifierFromOrderDbId(order.id, date))
  // Created before anything else because the preparation and the route must share it: the page
  // finds its diary by this id.
  const savedId = createSavedId()
  trackSiteDiaryEvent('List', 'New Site Diary Selected', { order_id: order.id, date })
  // Not awaited, so the route changes without waiting for the preparation. A failure is only
  // logged, and by then the user is already on the diary's page.
  prepareNewSiteDiary(order, { date, savedId }).catch((error: unknown) =>
    console.error('[gt]: The new site diary could not be prepared:', error),
  )
  RouteStore.push('/siteDiary/:id', { id: savedId })
}
