import { useState } from 'react'
import { AvatarStack } from '#/components/classic/AvatarStack'
import { FormPage } from '#/components/classic/FormPage'
import { Typography } from '#/components/classic/Typography'
import { t } from '#/foundation/texts/translator'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { RouteStore } from '#/state/navigation/RouteStore'
import { useLeaveGuard } from '#/state/navigation/useLeaveGuard'
import { setBlockTimeField } from '../../models/diaryTime'
import type { OrderTaskStore } from '../../models/OrderTaskStore'
import { SiteDiaryStore } from '../../models/SiteDiaryStore'
import type { TimeBlock } from '../../models/TimeBlock'
import { startingAt } from '../../models/TimeBlockStore'
import { hasProblems, timeProblems, type TimeProblems } from '../../models/timeProblems'
import { inOrderTask, type OrderTaskProps } from '../inOrderTask'
import { TimeCard } from '../times/TimeCard'
import type { TimeFieldName } from '../times/TimeFields'
import { TotalTime } from '../times/TotalTime'
import { applyToAll, blocksOf, commonValues, type BulkValues } from './bulkValues'
import '../workers.css'

const hasSelectPage = () => FeatureFlags.siteDiaryEnableWorkerBulkSelect.isEnabled()

/** One time for all who were chosen. Until it is applied, nobody has it. */
function BulkTimes({
  match: { params },
  orderTask,
}: OrderTaskProps<'/siteDiary/:id/orderTask/:orderTaskId/times/bulkApply/:workerIds'>) {
  const [blocks] = useState(() => blocksOf(orderTask, params.workerIds))
  const [values, setValues] = useState(() => commonValues(blocks, orderTask.schedule))
  const problems = timeProblems(values, SiteDiaryStore.day)

  const leave = () => {
    if (!hasSelectPage()) return RouteStore.pop()
    RouteStore.replace('/siteDiary/:id/orderTask/:orderTaskId/times/bulkSelect/:workerIds', params)
  }
  useLeaveGuard(leave)
  const apply = () => {
    applyToAll(orderTask, blocks, values)
    if (hasSelectPage()) RouteStore.popTo('/siteDiary/:id/orderTask/:orderTaskId/times')
    else RouteStore.pop()
  }
  return (
    <FormPage
      status="active"
      title={t('Edit')}
      onBack={leave}
      buttons={[
        {
          buttonText: t('siteDiary.workItemBulkApply', blocks.length),
          isDisabled: hasProblems(problems) || blocks.length === 0,
          onClick: apply,
        },
      ]}
    >
      <BulkWorkerTimeCard {...{ blocks, orderTask, values, problems }} onChange={setValues} />
    </FormPage>
  )
}

interface BulkWorkerTimeCardProps {
  blocks: readonly TimeBlock[]
  orderTask: OrderTaskStore
  values: BulkValues
  problems: TimeProblems
  onChange: (values: BulkValues) => void
}

/** Stands for all of them. */
function BulkWorkerTimeCard({ blocks, orderTask, values, problems, onChange }: BulkWorkerTimeCardProps) {
  const { time, workItems } = values
  const changeTime = (field: TimeFieldName, minutes: number) => {
    const changed = setBlockTimeField(field, minutes, time)
    onChange({ time: changed, workItems: workItems.map((item) => startingAt(changed.start, item)) })
  }
  return (
    <TimeCard
      label={t('siteDiary.workItemBulk')}
      problems={problems}
      header={
        <div className="bulk-header">
          <Typography>{t('siteDiary.workItemBulk')}</Typography>
          <AvatarStack
            avatars={blocks.map(({ worker }) => ({ imageUrl: worker.avatar, text: worker.name }))}
          />
        </div>
      }
      times={{ time, schedule: orderTask.schedule, onChange: changeTime }}
      workItems={{ orderTask, workItems, onChange: (items) => onChange({ time, workItems: items }) }}
      footer={
        <>
          <TotalTime label="Total" minutes={time.total} />
          <TotalTime label="siteDiary.workItemBulkTotalTime" minutes={time.total * blocks.length} />
        </>
      }
    />
  )
}

export const WorkerTimesBulkApply = inOrderTask(BulkTimes)
