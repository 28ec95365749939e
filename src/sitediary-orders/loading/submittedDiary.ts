import { DateTime } from 'luxon'
import { runInAction } from 'mobx'
import type { PlannedTask, SubmittedSiteDiary, SupervisorAllocation } from '#/data/queryapi/records'
import { getOrderAllocations, getSiteDiaryData } from '#/data/queryapi/reads'
import { getAdditionalQuestions, type AdditionalQuestions } from '#/forms/additional/questionsSetting'
import { t } from '#/foundation/texts/translator'
import { fileNameFromUrl } from '#/state/media'
import { minutesFrom, parseTimeToMinutes } from '#/util/typedTimes'
import { toClockTimes } from '../models/activityEntries'
import type { DiaryMaterial, DiaryNote, StoredPicture } from '../models/diaryRecords'
import { timeFromDateTime } from '../models/diaryTime'
import { OrderStore } from '../models/OrderStore'
import { OrderTaskStore } from '../models/OrderTaskStore'
import { checkInternalOverlaps, checkOrderTasksExistingOverlaps } from '../models/overlapChecks'
import { SiteDiaryStore, type SiteDiaryStoreClass } from '../models/SiteDiaryStore'
import type { TimeBlock } from '../models/TimeBlock'
import type { Wanted } from './buildDiary'
import { beginEdit } from './drafts'
import { timeBlockFromTimesheet } from './timeBlocks'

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

/** One place for each worker and task: a second timesheet is kept beside, and goes back as it came. */
function place(orderTask: OrderTaskStore, block: TimeBlock): void {
  const earlier = orderTask.getWorkerTimeBlock(block.worker.id)
  if (earlier) orderTask.furtherBlocks.push(earlier)
  orderTask.timeBlockStore.setTimeBlocks([block])
}

/** Those of people who were allocated, by their task. */
export function groupSubmittedTimesheetsByOrderTask(
  timesheets: readonly Timesheet[],
  date: string,
): OrderTaskStore[] {
  const orderTasks = new Map<number, OrderTaskStore>()
  for (const timesheet of timesheets) {
    const task = timesheet.allocation?.order_task
    if (!task) continue
    const orderTask = orderTasks.get(task.id) ?? new OrderTaskStore(date, task)
    orderTasks.set(task.id, orderTask)
    const block = timeBlockFromTimesheet(timesheet, date)
    place(orderTask, block)
    orderTask.setIsAllocated(true)
    orderTask.addScheduledWorker(block)
  }
  return [...orderTasks.values()]
}

/** Tasks of the day in which nobody has worked. */
export function unworkedScheduledOrderTasks(
  allocations: readonly SupervisorAllocation[],
  worked: readonly OrderTaskStore[],
  date: string,
): OrderTaskStore[] {
  const known = new Set(worked.map(({ orderTask }) => orderTask.id))
  return allocations.flatMap(({ order_task }) => {
    if (known.has(order_task.id)) return []
    known.add(order_task.id)
    return [new OrderTaskStore(date, order_task)]
  })
}

/** The task of that kind that was planned to begin at about the same time; the first of two that are as near. */
export function nearestOrderTaskByStart(
  orderTasks: readonly OrderTaskStore[],
  { task, start_datetime }: Pick<Timesheet, 'task' | 'start_datetime'>,
): OrderTaskStore | undefined {
  const distance = ({ orderTask, selectedDate }: OrderTaskStore) =>
    Math.abs(parseTimeToMinutes(orderTask.start_time ?? '00:00') - minutesFrom(selectedDate, start_datetime))
  return orderTasks
    .filter(({ orderTask }) => orderTask.task.id === task.id)
    .reduce<OrderTaskStore | undefined>(
      (best, one) => (best && distance(best) <= distance(one) ? best : one),
      undefined,
    )
}

/** A task that exists in this diary only, for people who worked without being allocated. */
function looseTask(
  { task, start_datetime, end_datetime }: Timesheet,
  taken: readonly OrderTaskStore[],
): PlannedTask {
  const draw = () => 5000 + Math.floor(Math.random() * 10_000)
  let id = draw()
  while (taken.some(({ orderTask }) => orderTask.id === id)) id = draw()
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

function placeLooseTimesheet(orderStore: OrderStore, timesheet: Timesheet, date: string): void {
  const found = nearestOrderTaskByStart(orderStore.orderTasks, timesheet)
  const orderTask = found ?? new OrderTaskStore(date, looseTask(timesheet, orderStore.orderTasks))
  place(orderTask, timeBlockFromTimesheet(timesheet, date))
  if (found) return
  orderTask.setIsAllocated(true)
  orderStore.addOrderTask(orderTask)
}

/** Lays a diary of the server into the open one, or into one that is only compared with it. */
export function setSubmittedSiteDiaryData(
  store: SiteDiaryStoreClass,
  diary: SubmittedSiteDiary,
  allocations: readonly SupervisorAllocation[] = [],
): OrderStore {
  const date = diary.site_diary_date.slice(0, 10)
  const [first] = diary.timesheets
  // By its offset the times are read.
  const timeAtSite = (first ?? allocations[0])?.start_datetime ?? null
  store.setSummary({ timeAtSite })
  const orderStore = new OrderStore(diary.order)
  const timesheets = diary.timesheets.map(toClockTimes)
  const worked = groupSubmittedTimesheetsByOrderTask(timesheets, date)
  for (const orderTask of [...worked, ...unworkedScheduledOrderTasks(allocations, worked, date)])
    orderStore.addOrderTask(orderTask)
  for (const timesheet of timesheets)
    if (!timesheet.allocation) placeLooseTimesheet(orderStore, timesheet, date)
  diary.materialTransactions.map(toMaterial).forEach(orderStore.addMaterialTransaction)
  diary.notes.map(toNote).forEach(orderStore.addNote)
  orderStore.setAdditionalAnswers(diary.additionalAnswers)

  store.updateSiteDiaryDBId(diary.id)
  store.setSummary({
    id: String(diary.id),
    client: diary.client,
    project: diary.project,
    order: diary.order,
    date: DateTime.fromISO(date),
    weather: diary.weather,
    signature: {
      supervisorName: first?.signatureName ?? null,
      supervisorSignature: first?.signatureImage ?? null,
      clientName: diary.client_signature_name,
      clientSignature: diary.client_signature,
    },
  })
  if (diary.additionalQuestions)
    store.setAdditionalQuestions(diary.additionalQuestions as AdditionalQuestions)
  store.setOrders([orderStore])
  return orderStore
}

async function findWarnings({ orderTasks }: OrderStore, wanted: Wanted): Promise<void> {
  if (!SiteDiaryStore.breakActivity) await wanted(SiteDiaryStore.setBreakActivity())
  if (!SiteDiaryStore.defaultActivity) await wanted(SiteDiaryStore.setDefaultActivity())
  await wanted(checkOrderTasksExistingOverlaps(orderTasks))
  checkInternalOverlaps()
}

/** Opens a diary of the server, to be changed and signed again. */
export async function loadSubmittedSiteDiary(id: number, wanted: Wanted): Promise<void> {
  SiteDiaryStore.setAdditionalQuestions(await wanted(getAdditionalQuestions('siteDiary')))
  const diary = await wanted(getSiteDiaryData(id))
  if (!diary) throw new Error(`Site diary ${id} could not be read`)
  const { order, site_diary_date: date } = diary
  const allocations = await wanted(getOrderAllocations({ orderId: order.id, date: date.slice(0, 10) }))
  const orderStore = runInAction(() => setSubmittedSiteDiaryData(SiteDiaryStore, diary, allocations ?? []))
  beginEdit()
  await findWarnings(orderStore, wanted)
}
