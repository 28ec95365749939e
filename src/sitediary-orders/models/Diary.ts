import { DateTime } from 'luxon'
import type { PlannedTask } from '#/data/queryapi/records'
import type { AdditionalQuestions } from '#/forms/additional/questionsSetting'
import { utcOffsetOf } from '#/util/typedTimes'
import type { DiaryMaterial, DiaryNote, DiaryOrder } from './diaryRecords'
import { sortTimeBlocksByWorkerName, type DiaryActivity, type Named, type TimeBlock } from './TimeBlock'

export interface DiarySignature {
  supervisorName: string | null
  supervisorSignature: string | null
  clientName: string | null
  clientSignature: string | null
}

/** One order task on the diary's day: what was planned, and who worked on it when. */
export interface DiaryTask {
  orderTask: PlannedTask
  /** "YYYY-MM-DD" */
  selectedDate: string
  /** By the names of the workers. Of somebody's several timesheets the last one shows; the others are sent back as they came. */
  timeBlocks: readonly TimeBlock[]
  scheduledWorkers: readonly TimeBlock[]
  /** It has been worked through. */
  isAllocated: boolean
  /** Nobody worked on it; it counts in no total and isn't handed in. */
  isNotWorked: boolean
}

/**
 * An order's diary of a day as one plain value: the pages draw it, the device keeps it, and it is compared and joined with
 * what the server has. Whoever changes it lays a new value in the place of the old.
 */
export interface Diary {
  /** "YYYY-MM-DD" */
  date: string
  /** Nobody has told of the day yet: it holds who was to work. */
  isPlan?: true
  summary: {
    client: Named | null
    project: (Named & { hasWorkItemCodes: boolean }) | null
    /** With an offset, as the server has told of the day: its offset is that of the site. */
    timeAtSite: string | null
    /** Chosen by hand. */
    weather: string | null
    signature: DiarySignature | null
  }
  /** At the server. */
  siteDiaryDBId: number | null
  /** Of new work. */
  defaultActivity: DiaryActivity | null
  breakActivity: DiaryActivity | null
  order: DiaryOrder
  orderTasks: readonly DiaryTask[]
  materialTransactions: readonly DiaryMaterial[]
  notes: readonly DiaryNote[]
  /** The tenant's own, with the answers to them. */
  additionalQuestions: AdditionalQuestions | null
  additionalAnswers: object[] | null
  /** The order tasks as they were before the times in one of them were changed, while somebody does that. */
  cachedTimeBlocks?: readonly DiaryTask[]
  /** What stands in forms that are still open, by their names. */
  typed?: Readonly<Record<string, object>>
}

/** What the times and activities of a diary are read by. */
export type DiaryDay = Pick<Diary, 'date' | 'defaultActivity' | 'breakActivity'>

export const emptyDiary = (order: DiaryOrder, date: string): Diary => ({
  date,
  summary: { client: null, project: null, timeAtSite: null, weather: null, signature: null },
  siteDiaryDBId: null,
  defaultActivity: null,
  breakActivity: null,
  order,
  orderTasks: [],
  materialTransactions: [],
  notes: [],
  additionalQuestions: null,
  additionalAnswers: null,
})

export const emptyTask = (selectedDate: string, orderTask: PlannedTask): DiaryTask => ({
  orderTask,
  selectedDate,
  timeBlocks: [],
  scheduledWorkers: [],
  isAllocated: false,
  isNotWorked: false,
})

interface OfDay {
  date: string
  summary: Pick<Diary['summary'], 'timeAtSite'>
}
/** In minutes, of the diary's times: the clocks may have changed since that day, and the device may be elsewhere. */
export const siteOffset = ({ date, summary: { timeAtSite } }: OfDay): number =>
  timeAtSite ? utcOffsetOf(timeAtSite) : DateTime.fromISO(date).set({ hour: 12 }).offset

export const workedTasks = ({ orderTasks }: Diary): DiaryTask[] =>
  orderTasks.filter(({ isNotWorked }) => !isNotWorked)

/** Also those that no page shows. */
export const allBlocks = ({ orderTasks }: Diary): TimeBlock[] => orderTasks.flatMap((task) => task.timeBlocks)

export const withBlocks = (task: DiaryTask, blocks: readonly TimeBlock[]): DiaryTask => ({
  ...task,
  timeBlocks: sortTimeBlocksByWorkerName([...blocks]),
})
