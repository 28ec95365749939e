import type { SupervisorAllocation } from '#/data/queryapi/records'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { usualWork } from '../models/activityEntries'
import { siteOffset, type Diary } from '../models/Diary'
import type { TimeBlock } from '../models/TimeBlock'
import { ownTimes, timesheetOf } from '../models/timesheetBlocks'

/**
 * A worker may have handed in a timesheet since, or changed it: the tenant says whether it counts more than the draft. What
 * the supervisor has corrected in one that the draft knows stays.
 */
function joinBlock(block: TimeBlock, allocations: readonly SupervisorAllocation[], diary: Diary): TimeBlock {
  const { timesheet } =
    allocations.find(({ id, user }) => user.id === block.worker.id && id === block.allocation?.id) ?? {}
  const known = block.timesheet
  const own = timesheet && timesheetOf(timesheet)
  const isKnown = own?.id === known?.id && own?.said === (known?.said ?? own?.said)
  if (!own || isKnown || !FeatureFlags.siteDiaryAllowWorkerTimesheets.isEnabled())
    return block.activities ? block : { ...block, activities: usualWork(block.time, diary) }
  return {
    ...block,
    ...ownTimes(timesheet, diary.date, siteOffset(diary)),
    ...(!FeatureFlags.site_diary_activities.isEnabled() && { activities: usualWork(block.time, diary) }),
  }
}

/** A new diary with what its workers have written since. Hours that the supervisor has not seen are to be gone through. */
export const joinWorkers = (diary: Diary, allocations: readonly SupervisorAllocation[]): Diary => ({
  ...diary,
  orderTasks: diary.orderTasks.map((task) => {
    const timeBlocks = task.timeBlocks.map((block) => joinBlock(block, allocations, diary))
    const isSeen = timeBlocks.every(({ timesheet }, at) => timesheet === task.timeBlocks[at]!.timesheet)
    return { ...task, timeBlocks, isAllocated: task.isAllocated && isSeen }
  }),
})
