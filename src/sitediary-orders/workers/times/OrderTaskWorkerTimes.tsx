import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { FormPage } from '#/components/classic/FormPage'
import { t } from '#/foundation/texts/translator'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { RouteStore } from '#/state/navigation/RouteStore'
import { useLeaveGuard } from '#/state/navigation/useLeaveGuard'
import { DialogStore } from '#/state/stores/DialogStore'
import { OrderTaskWarningsStore, SiteDiaryWarningCode } from '../../overlaps/OrderTaskWarningsStore'
import { checkOrderTasksExistingOverlaps } from '../../overlaps/overlapChecks'
import { inOrderTask, type OrderTaskProps } from '../inOrderTask'
import { WorkerTimeCard } from './WorkerTimeCard'
import '../workers.css'

const { ExistingTimesheetOverlap, InternalSiteDiaryOverlap } = SiteDiaryWarningCode
const backToCrew = () => RouteStore.popTo('/siteDiary/:id/orderTask/:orderTaskId/workers')

/** When everybody of an order task worked. */
const WorkerTimesList = observer(function WorkerTimesList(
  props: OrderTaskProps<'/siteDiary/:id/orderTask/:orderTaskId/times'>,
) {
  const { match, orderTask } = props
  const { params } = match
  const [selected, setSelected] = useState<readonly number[]>([])
  useEffect(() => {
    if (!orderTask.hasKeptTimes) orderTask.keepTimes()
    void checkOrderTasksExistingOverlaps([orderTask])
  }, [orderTask])

  const { timeBlocks } = orderTask
  const everybody = timeBlocks.map(({ worker }) => worker.id)
  const isByActivity = FeatureFlags.site_diary_activities.isEnabled()
  const isSelecting = selected.length > 0
  const isWrong = orderTask.hasWrongTimes
  const warnings = OrderTaskWarningsStore.getOrderTaskWarnings(orderTask.orderTask.id)

  const askToPutBack = async () => {
    const isSure = await DialogStore.open({
      title: 'siteDiary.onBackWarningTitle',
      body: 'siteDiary.onBackWarningMessage',
      isWarning: true,
      hasCancel: true,
    })
    if (!isSure) return
    orderTask.putBackTimes()
    void checkOrderTasksExistingOverlaps([orderTask])
    backToCrew()
  }
  const leave = () => {
    if (isSelecting) setSelected([])
    else if (isWrong || warnings.getWarningCount([ExistingTimesheetOverlap, InternalSiteDiaryOverlap]))
      void askToPutBack()
    else backToCrew()
  }
  useLeaveGuard(leave)
  const toggle = (id: number) =>
    setSelected(selected.includes(id) ? selected.filter((other) => other !== id) : [...selected, id])
  const selectAll = () => {
    if (!FeatureFlags.siteDiaryEnableWorkerBulkSelect.isEnabled()) return setSelected(everybody)
    RouteStore.push('/siteDiary/:id/orderTask/:orderTaskId/times/bulkSelect/:workerIds', {
      ...params,
      workerIds: everybody.join(),
    })
  }
  const editSelected = () =>
    RouteStore.push('/siteDiary/:id/orderTask/:orderTaskId/times/bulkApply/:workerIds', {
      ...params,
      workerIds: selected.join(),
    })
  const next = {
    buttonText: t('Next'),
    isDisabled:
      isWrong || warnings.checks.size > 0 || warnings.getWarningCount([ExistingTimesheetOverlap]) > 0,
    onClick: () => RouteStore.push('/siteDiary/:id/orderTask/:orderTaskId/allowances', params),
  }
  return (
    <FormPage
      {...(isSelecting
        ? {
            status: 'active',
            title: t('siteDiary.selected', selected.length),
            action: { icon: 'edit', onClick: editSelected },
          }
        : {
            title: t('siteDiary.orderTaskCrew', orderTask.orderTask.task.name),
            action: isByActivity ? undefined : { text: t('SelectAll'), onClick: selectAll },
            buttons: [next],
          })}
      onBack={leave}
    >
      {timeBlocks.map((block) => (
        <WorkerTimeCard
          key={block.worker.id}
          {...{ block, orderTask }}
          isSelected={selected.includes(block.worker.id)}
          onSelect={isByActivity ? undefined : () => toggle(block.worker.id)}
        />
      ))}
    </FormPage>
  )
})

export const OrderTaskWorkerTimes = inOrderTask(WorkerTimesList)
