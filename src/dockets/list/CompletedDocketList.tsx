import type { CardItem } from '#/components/classic/cards/CardItem'
import { LoadingCards } from '#/components/classic/cards/LoadingCards'
import { PagedCards } from '#/components/classic/cards/PagedCards'
import { usePagedFetch } from '#/data/queryapi/fetching/usePagedFetch'
import { getDigitalDocketList } from '#/data/queryapi/reads'
import type { DigitalDocket } from '#/data/queryapi/records'
import type { EntityId } from '#/data/queryapi/stores/entityTypes'
import { currentId } from '#/offline/adoptedIds'
import { isServerId } from '#/offline/isServerId'
import { RouteStore } from '#/state/navigation/RouteStore'
import type { DocketFilter } from './docketFilters'
import { docketCard } from './docketCard'

interface CompletedDocketListProps {
  filter: DocketFilter
  clientId?: EntityId
  orderId?: EntityId
  /** What it shall list is on its way. */
  isLoading?: boolean
  /** Else the docket opens. */
  onDocketClick?: (docket: DigitalDocket) => void
  actionsFor?: (docket: DigitalDocket) => CardItem['actions']
}

const open = ({ id }: DigitalDocket) =>
  // It may have been sent since the list was read.
  RouteStore.push('/digitaldocket/view/:id', { id: currentId(id) })

/** Digital dockets that were submitted, the newest first. */
export function CompletedDocketList({
  filter,
  clientId,
  orderId,
  isLoading = false,
  onDocketClick = open,
  actionsFor,
}: CompletedDocketListProps) {
  const params = { ...filter, orderId, client: clientId ? { id: clientId } : undefined }
  const list = usePagedFetch(JSON.stringify(params), (page) => getDigitalDocketList({ ...params, page }))
  if (isLoading || list.isLoading) return <LoadingCards icon="docket" />
  const toCard = (docket: DigitalDocket): CardItem => ({
    ...docketCard(docket),
    // Until it is sent, its number says nothing to anybody.
    topRightText: isServerId(docket.id) && `#${docket.id}`,
    onClick: () => onDocketClick(docket),
    actions: actionsFor?.(docket),
  })
  return <PagedCards list={list} cards={list.nodes.map(toCard)} />
}
