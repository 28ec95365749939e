import { observer } from 'mobx-react-lite'
import { Avatar } from '#/components/classic/Avatar'
import { Icon } from '#/components/classic/Icon'
import { Typography } from '#/components/classic/Typography'
import { t } from '#/foundation/texts/translator'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { isBreakEntry, summariseActivities } from '../../models/activityEntries'
import type { OrderTaskStore } from '../../models/OrderTaskStore'
import { OrderTaskWarningsStore } from '../../overlaps/OrderTaskWarningsStore'
import { checkWorkerExistingOverlaps } from '../../overlaps/overlapChecks'
import { SiteDiaryStore } from '../../models/SiteDiaryStore'
import { timeProblems } from '../../models/timeProblems'
import type { DiaryActivityEntry, TimeBlock } from '../../models/TimeBlock'
import { TimesheetAuthorLabel } from '../../parts/TimesheetAuthorLabel'
import { AssetOfWorker } from './AssetOfWorker'
import { TimeCard } from './TimeCard'
import { TimeCardActivities } from './TimeCardActivities'
import { TimeCardError } from './TimeCardError'
import type { TimeFieldName } from './TimeFields'
import { TotalTime } from './TotalTime'

interface WorkerTimeCardProps {
  block: TimeBlock
  orderTask: OrderTaskStore
  isSelected: boolean
  /** Absent where nobody can be selected. */
  onSelect?: () => void
}

/** When one worker worked, and on what. Each change is written at once. */
export const WorkerTimeCard = observer(function WorkerTimeCard(props: WorkerTimeCardProps) {
  const { block, orderTask, isSelected, onSelect } = props
  const { worker, time, activities = [] } = block
  const { timeBlockStore } = orderTask
  const isByActivity = FeatureFlags.site_diary_activities.isEnabled()
  const { day } = SiteDiaryStore
  const problems = timeProblems(block, day)
  const warnings = OrderTaskWarningsStore.getOrderTaskWarnings(orderTask.orderTask.id)
  const isChecking = warnings.checks.has(worker.id)

  const changeActivities = (entries: readonly DiaryActivityEntry[], untimedBreak = time.break) => {
    timeBlockStore.updateActivities(block, entries)
    timeBlockStore.replaceWorkerTime({ worker, time: summariseActivities(untimedBreak, entries, day) })
    void checkWorkerExistingOverlaps(orderTask, worker.id)
  }
  const changeTime = (field: TimeFieldName, minutes: number) => {
    if (isByActivity && activities.length) return changeActivities(activities, minutes)
    timeBlockStore.updateWorkerTime({ worker, time: { [field]: minutes } })
    void checkWorkerExistingOverlaps(orderTask, worker.id)
  }
  const error =
    problems.activities ?? (isChecking ? undefined : warnings.getWorkerOverlappingWarning(worker.id))
  const avatar = <Avatar size="large" imageUrl={worker.avatar} text={worker.name} isSelected={isSelected} />
  return (
    <TimeCard
      label={worker.name}
      isSelected={isSelected}
      problems={problems}
      header={
        <>
          {onSelect ? (
            <button type="button" className="time-card-worker" aria-pressed={isSelected} onClick={onSelect}>
              {avatar}
            </button>
          ) : (
            <div className="time-card-worker">{avatar}</div>
          )}
          {isChecking && (
            <span className="time-card-checking" role="status">
              <Icon name="load" color="hint" />
              <Typography color="hint">{t('timesheet.validating')}</Typography>
            </span>
          )}
          <TimesheetAuthorLabel timesheet={block.timesheet} />
          {error && <TimeCardError text={error} />}
        </>
      }
      times={{
        time,
        schedule: orderTask.schedule,
        onChange: changeTime,
        isFixed: isByActivity,
        hasTimedBreaks: isByActivity && activities.some((entry) => isBreakEntry(entry, day)),
      }}
      workItems={
        isByActivity
          ? undefined
          : {
              orderTask,
              workItems: block.workItems,
              onChange: (workItems) => timeBlockStore.setWorkItems(block, workItems),
            }
      }
      footer={<TotalTime label="Total" minutes={time.total} />}
    >
      {isByActivity && (
        <TimeCardActivities block={block} schedule={orderTask.schedule} onChange={changeActivities} />
      )}
      {orderTask.orderTask.task.is_asset_required && <AssetOfWorker block={block} orderTask={orderTask} />}
    </TimeCard>
  )
})
