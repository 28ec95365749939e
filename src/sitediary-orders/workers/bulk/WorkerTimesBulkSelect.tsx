import { useState } from 'react'
import { Avatar } from '#/components/classic/Avatar'
import { FormPage } from '#/components/classic/FormPage'
import { Icon } from '#/components/classic/Icon'
import { t } from '#/foundation/texts/translator'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { useLeaveGuard } from '#/state/navigation/useLeaveGuard'
import type { OrderTaskStore } from '../../models/OrderTaskStore'
import { OrderTaskPage } from '../OrderTaskPage'
import { blocksOf } from './bulkValues'
import '../workers.css'

type Route = RouteProps<'/siteDiary/:id/orderTask/:orderTaskId/times/bulkSelect/:workerIds'>

export const WorkerTimesBulkSelect = ({ match: { params } }: Route) => (
  <OrderTaskPage params={params}>
    {(orderTask) => <Workers params={params} orderTask={orderTask} />}
  </OrderTaskPage>
)

const backToTimes = () => RouteStore.popTo('/siteDiary/:id/orderTask/:orderTaskId/times')

interface WorkersProps {
  params: Route['match']['params']
  orderTask: OrderTaskStore
}

/** Who gets the same times. */
function Workers({ params, orderTask }: WorkersProps) {
  const [selected, setSelected] = useState(() =>
    blocksOf(orderTask, params.workerIds).map(({ worker }) => worker.id),
  )
  useLeaveGuard(backToTimes)
  const toggle = (id: number) =>
    setSelected(selected.includes(id) ? selected.filter((other) => other !== id) : [...selected, id])
  const goOn = () =>
    RouteStore.push('/siteDiary/:id/orderTask/:orderTaskId/times/bulkApply/:workerIds', {
      ...params,
      workerIds: selected.join(),
    })
  return (
    <FormPage
      status="active"
      title={t('siteDiary.selected', selected.length)}
      onBack={backToTimes}
      buttons={[{ buttonText: t('Next'), isDisabled: selected.length === 0, onClick: goOn }]}
    >
      {orderTask.timeBlocks.map(({ worker }) => {
        const isSelected = selected.includes(worker.id)
        return (
          <button
            key={worker.id}
            type="button"
            className={`bulk-worker ${isSelected ? 'selected' : ''}`}
            aria-pressed={isSelected}
            onClick={() => toggle(worker.id)}
          >
            <Avatar size="large" imageUrl={worker.avatar} text={worker.name} isSelected={isSelected} />
            <Icon name="tick" color="selected" />
          </button>
        )
      })}
    </FormPage>
  )
}
