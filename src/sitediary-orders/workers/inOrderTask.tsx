import { observer } from 'mobx-react-lite'
import type { ComponentType } from 'react'
import { MissingRecord } from '#/components/classic/MissingRecord'
import { t } from '#/foundation/texts/translator'
import type { RouteProps } from '#/state/navigation/matchRoute'
import type { RoutePattern } from '#/state/navigation/routes'
import type { OrderTaskStore } from '../models/OrderTaskStore'
import { SiteDiaryStore } from '../models/SiteDiaryStore'
import { inDiary } from '../parts/inDiary'

interface Found<Match> {
  match: Match
  orderTask: OrderTaskStore
}
/** What a page of an order task is given. */
export type OrderTaskProps<Pattern extends RoutePattern> = Found<RouteProps<Pattern>['match']>

/** Makes a page of a route show as soon as the order task that it names is there. */
export const inOrderTask = <Match extends { params: { id: string; orderTaskId: string } }>(
  Page: ComponentType<Found<Match>>,
) =>
  inDiary(
    observer(function OrderTaskPage({ match }: { match: Match }) {
      const orderTask = SiteDiaryStore.selectedOrderStore?.orderTasks.find(
        (one) => one.orderTask.id === Number(match.params.orderTaskId),
      )
      if (orderTask) return <Page match={match} orderTask={orderTask} />
      return <MissingRecord title="siteDiary.header" icon="warning" reason={t('siteDiary.loadFailed')} />
    }),
  )
