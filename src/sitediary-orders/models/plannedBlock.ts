import type { PlannedTask } from '#/data/queryapi/records'
import { usualWork } from './activityEntries'
import type { DiaryDay } from './Diary'
import { scheduleOf } from './OrderTaskStore'
import type { TimeBlock } from './TimeBlock'

/** The work of somebody in an order task, as far as nobody has told anything else. */
export function plannedBlock(orderTask: PlannedTask, worker: TimeBlock['worker'], day: DiaryDay): TimeBlock {
  const time = scheduleOf(orderTask)
  return { worker, time, workItems: [], allowances: [], activities: usualWork(time, day) }
}
