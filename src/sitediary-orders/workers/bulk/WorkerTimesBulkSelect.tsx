import { useState } from 'react'
import { Avatar } from '#/components/classic/Avatar'
import { FormPage } from '#/components/classic/FormPage'
import { Icon } from '#/components/classic/Icon'
import { t } from '#/foundation/texts/translator'
import { RouteStore } from '#/state/navigation/RouteStore'
import { useLeaveGuard } from '#/state/navigation/useLeaveGuard'
import { inOrderTask, type OrderTaskProps } from '../inOrderTask'
import { blocksOf } from './bulkValues'
import '../workers.css'

const backToTimes = () => RouteStore.popTo('/siteDiary/:id/orderTask/:orderTaskId/times')

/** Who gets the same times. */
function Workers({
  match: { params },
  orderTask,
}: OrderTaskProps<'/siteDiary/:id/orderTask/:orderTaskId/times/bulkSelect/:workerIds'>) {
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

export const WorkerTimesBulkSelect = inOrderTask(Workers)
