import type { PlannedTask, SubmittedSiteDiary } from '#/data/queryapi/records'
import type { AdditionalQuestions } from '#/forms/additional/questionsSetting'
import { t } from '#/foundation/texts/translator'
import { fileNameFromUrl } from '#/state/media'
import { minutesFrom, parseTimeToMinutes } from '#/util/typedTimes'
import { toClockTimes } from '../models/activityEntries'
import { emptyDiary, emptyTask, siteOffset, withBlocks, type Diary, type DiaryTask } from '../models/Diary'
import type { DiaryMaterial, DiaryNote, StoredPicture } from '../models/diaryRecords'
import { timeFromDateTime } from '../models/diaryTime'
import type { TimeBlock } from '../models/TimeBlock'
import { timeBlockFromTimesheet } from '../models/timesheetBlocks'

type Timesheet = SubmittedSiteDiary['timesheets'][number]

const picture = (path: string | null): StoredPicture | null =>
  path ? { name: fileNameFromUrl(path), url: path, s3Path: path } : null

function toMaterial(item: SubmittedSiteDiary['materialTransactions'][number]): DiaryMaterial {
  const { dockets, workItemCode, ...said } = item
  const all = dockets.map((one) => ({ ...one, image: picture(one.image) }))
  const docket = all.find(({ image }) => image) ?? null
  return {
    ...said,
    id: String(item.id),
    docket,
    otherDockets: all.filter((one) => one !== docket),
    workItemCode: workItemCode && { id: workItemCode.id, name: workItemCode.label },
  }
}

const toNote = ({ id, description, attachment }: SubmittedSiteDiary['notes'][number]): DiaryNote => ({
  id: String(id),
  description,
  attachment: picture(attachment),
})

/** The task of that kind that was planned to begin at about the same time; the first of two that are as near. */
export function nearestOrderTaskByStart(
  orderTasks: readonly DiaryTask[],
  { task, start_datetime }: Pick<Timesheet, 'task' | 'start_datetime'>,
): DiaryTask | undefined {
  const distance = ({ orderTask, selectedDate }: DiaryTask) =>
    Math.abs(parseTimeToMinutes(orderTask.start_time ?? '00:00') - minutesFrom(selectedDate, start_datetime))
  return orderTasks
    .filter(({ orderTask }) => orderTask.task.id === task.id)
    .reduce<DiaryTask | undefined>(
      (best, one) => (best && distance(best) <= distance(one) ? best : one),
      undefined,
    )
}

const LOOSE_IDS = 5000

/** A task that exists in this diary only, for people who worked without being allocated: the same each time. */
function looseTask(
  { task, start_datetime, end_datetime }: Timesheet,
  taken: readonly DiaryTask[],
): PlannedTask {
  let id = LOOSE_IDS + (task.id % (2 * LOOSE_IDS))
  while (taken.some(({ orderTask }) => orderTask.id === id)) id++
  return {
    id,
    task: { ...task, is_asset_required: false },
    description: t('siteDiary.looseWorkerOrderTask'),
    start_time: timeFromDateTime(start_datetime),
    end_time: timeFromDateTime(end_datetime),
    dates: [],
    order_task_shift: null,
  }
}

/** Each timesheet in its order task, and the tasks of the day in which nobody has worked. */
function tasksOf(
  timesheets: readonly Timesheet[],
  planned: readonly PlannedTask[],
  date: string,
  utcOffset: number,
): DiaryTask[] {
  const blockOf = (timesheet: Timesheet) => timeBlockFromTimesheet(timesheet, date, utcOffset)
  const place = (task: DiaryTask, block: TimeBlock) => withBlocks(task, [...task.timeBlocks, block])
  const tasks = new Map<number, DiaryTask>()
  const ofTask = (planned: PlannedTask) => tasks.get(planned.id) ?? emptyTask(date, planned)
  for (const timesheet of timesheets) {
    const own = timesheet.allocation?.order_task
    if (!own) continue
    const block = blockOf(timesheet)
    const task = place(ofTask(own), block)
    const others = task.scheduledWorkers.filter(({ worker }) => worker.id !== block.worker.id)
    tasks.set(own.id, { ...task, isAllocated: true, scheduledWorkers: [...others, block] })
  }
  for (const task of planned) tasks.set(task.id, ofTask(task))
  for (const timesheet of timesheets) {
    if (timesheet.allocation) continue
    const known = [...tasks.values()]
    const task =
      nearestOrderTaskByStart(known, timesheet) ??
      ({ ...emptyTask(date, looseTask(timesheet, known)), isAllocated: true } satisfies DiaryTask)
    tasks.set(task.orderTask.id, place(task, blockOf(timesheet)))
  }
  return [...tasks.values()]
}

/**
 * What the server has of an order and day. `planned`: the order tasks of the day, also those in which nobody has worked; by
 * them whoever wasn't allocated has their place, the same each time.
 */
export function toDiary(answer: SubmittedSiteDiary, planned: readonly PlannedTask[]): Diary {
  const date = answer.site_diary_date.slice(0, 10)
  const [first] = answer.timesheets
  const { client, project, weather, order } = answer
  const summary = {
    client,
    project,
    weather,
    // By its offset the times are read.
    timeAtSite: first?.start_datetime ?? null,
    signature: {
      supervisorName: first?.signatureName ?? null,
      supervisorSignature: first?.signatureImage ?? null,
      clientName: answer.client_signature_name,
      clientSignature: answer.client_signature,
    },
  }
  const offset = siteOffset({ date, summary })
  return {
    ...emptyDiary(order, date),
    summary,
    siteDiaryDBId: answer.id,
    orderTasks: tasksOf(
      answer.timesheets.map((timesheet) => toClockTimes(timesheet, offset)),
      planned,
      date,
      offset,
    ),
    materialTransactions: answer.materialTransactions.map(toMaterial),
    notes: answer.notes.map(toNote),
    additionalQuestions: answer.additionalQuestions as AdditionalQuestions | null,
    additionalAnswers: answer.additionalAnswers,
  }
}
