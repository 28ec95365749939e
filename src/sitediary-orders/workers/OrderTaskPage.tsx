import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { MissingRecord } from '#/components/classic/MissingRecord'
import { t } from '#/foundation/texts/translator'
import type { OrderTaskStore } from '../models/OrderTaskStore'
import { SiteDiaryStore } from '../models/SiteDiaryStore'
import { SiteDiaryLoader } from '../parts/SiteDiaryLoader'

interface OrderTaskPageProps {
  /** As the route has them. */
  params: { id: string; orderTaskId: string }
  children: (orderTask: OrderTaskStore) => ReactNode
}

/** A page of one order task of the diary that its route names. */
export const OrderTaskPage = ({ params, children }: OrderTaskPageProps) => (
  <SiteDiaryLoader siteDiaryId={params.id}>
    <Found params={params}>{children}</Found>
  </SiteDiaryLoader>
)

const Found = observer(function Found({ params, children }: OrderTaskPageProps) {
  const orderTask = SiteDiaryStore.selectedOrderStore?.orderTasks.find(
    (one) => one.orderTask.id === Number(params.orderTaskId),
  )
  if (orderTask) return children(orderTask)
  return <MissingRecord title="siteDiary.header" icon="warning" reason={t('siteDiary.loadFailed')} />
})
