import {
  toFormActivityEntry,
  validateActivityOverlaps,
  validateBreakTime,
  validateWorkItemTime,
  type WorkerTimeValues,
} from '../../models/activityEntries'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { formatMinutesAsHours, formatMinutesAsTime } from '../../models/diaryTime'
import type { TimeBlock } from '../../models/TimeBlock'

/** Texts that say what is wrong with somebody's time. */
export interface TimeProblems {
  break?: string
  activities?: string
  workItems?: string
}

export function timeProblems(block: Pick<TimeBlock, 'time' | 'workItems' | 'activities'>): TimeProblems {
  const { time } = block
  const activities = (block.activities ?? []).map(toFormActivityEntry)
  const workItems = block.workItems.map((item) => ({ time: formatMinutesAsHours(item.time.total) }))
  const values: WorkerTimeValues = {
    start: formatMinutesAsTime(time.start),
    end: formatMinutesAsTime(time.end),
    break: { value: time.break, primary: '' },
    activities,
    workItems,
  }
  return {
    break: validateBreakTime(values.break, values),
    activities: FeatureFlags.site_diary_activities.isEnabled()
      ? validateActivityOverlaps(activities)
      : undefined,
    workItems: validateWorkItemTime(workItems, values),
  }
}

export const hasProblems = (problems: TimeProblems): boolean => Object.values(problems).some(Boolean)
