import { t } from '#/foundation/texts/translator'
import { isSame, textOf } from '#/state/edits'
import { withBlocks, workedTasks, type Diary, type DiaryTask } from '../models/Diary'
import { hoursFields, itemFields, tellRow, type DiaryField } from '../models/diaryFields'
import { tellNote } from '../models/diaryInput'
import { idThere, type DiaryMaterial, type DiaryNote, type OfServer } from '../models/diaryRecords'
import { formatMinutesAs12Hour, isAtOnce } from '../models/diaryTime'
import { isOverPlan, joinList, type DiaryVersions, type JoinedDiary, type List } from './joinList'
import type { TimeBlock } from '../models/TimeBlock'

type PlacedBlock = TimeBlock & Pick<DiaryTask, 'orderTask'>

/** Into their order tasks. */
const layHours = (diary: Diary, rows: readonly PlacedBlock[]): Diary => ({
  ...diary,
  orderTasks: diary.orderTasks.map((task) =>
    withBlocks(
      task,
      rows
        .filter(({ orderTask }) => orderTask.id === task.orderTask.id)
        .map(({ orderTask: _in, ...block }) => block),
    ),
  ),
})

const isSameTask = (row: PlacedBlock, there: PlacedBlock) =>
  row.worker.id === there.worker.id && row.orderTask.id === there.orderTask.id
/** Nobody works in two order tasks at once: somebody has moved them. */
const isMoved = (row: PlacedBlock, there: PlacedBlock) =>
  row.worker.id === there.worker.id && isAtOnce(row.time, there.time)
const place: DiaryField<PlacedBlock> = {
  tell: ({ orderTask }) => ({ orderTask: orderTask.id }),
  take: ({ orderTask, allocation }) => ({ orderTask, allocation }),
}

const byId = <Row>(idOf: (row: Row) => string) => ({
  idOf,
  isNamed: (row: Row, there: Row) => idOf(row) === idOf(there),
  nameAs: (row: Row) => row,
})

const hours: List<PlacedBlock> = {
  ...byId(({ timesheet, worker, orderTask }) =>
    timesheet ? String(timesheet.id) : `${worker.id} in ${orderTask.id}`,
  ),
  rowsOf: (diary) =>
    workedTasks(diary).flatMap(({ orderTask, timeBlocks }) =>
      timeBlocks.map((block) => ({ ...block, orderTask })),
    ),
  lay: layHours,
  fields: () => [place, ...hoursFields()],
  isSaid: (row, there) =>
    row.worker.id === there.worker.id &&
    row.orderTask.task.id === there.orderTask.task.id &&
    row.time.start === there.time.start &&
    row.time.end === there.time.end,
  places: [isSameTask, isMoved],
  // What a worker has written stays theirs outside the diary.
  anew: ({ timesheet, ...row }) => (timesheet?.createdBy.id === row.worker.id ? { ...row, timesheet } : row),
  describe: ({ worker, time }) =>
    `${worker.name} ${formatMinutesAs12Hour(time.start)} - ${formatMinutesAs12Hour(time.end)}`,
}

/** What the server has under ids of its own, and may make anew each time. */
const recorded = {
  idOf: ({ id }: OfServer) => id,
  isNamed: (row: OfServer, there: OfServer) => row.id === there.id || idThere(row) === idThere(there),
  nameAs: <Row extends OfServer>(row: Row, id: string): Row =>
    row.id === id ? row : { ...row, id, idThere: idThere(row) },
  anew: <Row extends OfServer>(row: Row): Row => ({ ...row, id: `_${row.id}`, idThere: undefined }),
}

const itemSays = ({ material, quantity, rate, workItemCode, asset, supplier, comments }: DiaryMaterial) => [
  ...[material, workItemCode, asset, supplier].map((linked) => linked?.id),
  quantity,
  rate,
  comments || null,
]
const items: List<DiaryMaterial> = {
  ...recorded,
  rowsOf: ({ materialTransactions }) => materialTransactions,
  lay: (diary, materialTransactions) => ({ ...diary, materialTransactions }),
  fields: () => itemFields,
  isSaid: (row, there) => isSame(itemSays(row), itemSays(there)),
  describe: ({ material, quantity }) => `${material.name} ${quantity}`,
}

const notes: List<DiaryNote> = {
  ...recorded,
  rowsOf: (diary) => diary.notes,
  lay: (diary, rows) => ({ ...diary, notes: rows }),
  fields: () => [{ tell: tellNote, take: ({ description, attachment }) => ({ description, attachment }) }],
  isSaid: (row, there) => isSame(tellNote(row), tellNote(there)),
  describe: ({ description }) => description || t('siteDiary.notes'),
}

/** Told as a whole, by a name that never changes. */
const whole = {
  fields: () => [{ tell: (row: object) => row, take: <Row>(row: Row) => row }],
  isSaid: () => false,
  anew: <Row>(row: Row) => row,
}

/** Each in a row of its own: nothing of one is left in another that takes its place. */
const answers: List<{ answer: { field_id?: unknown } }> = {
  ...whole,
  ...byId(({ answer }) => String(answer.field_id)),
  rowsOf: ({ additionalAnswers }) => (additionalAnswers ?? []).map((answer) => ({ answer })),
  lay: (diary, rows) => ({
    ...diary,
    additionalAnswers: rows.length > 0 ? rows.map(({ answer }) => answer) : diary.additionalAnswers && [],
  }),
  describe: () => t('siteDiary.additionalQuestions'),
}

const weather: List<Pick<Diary['summary'], 'weather'>> = {
  ...whole,
  ...byId(() => 'weather'),
  rowsOf: ({ summary }) => [{ weather: summary.weather }],
  lay: (diary, [row]) => ({ ...diary, summary: { ...diary.summary, ...row } }),
  describe: (row) => row.weather ?? t('siteDiary.weather'),
}

const hasGoneThrough = ({ isAllocated, isNotWorked }: DiaryTask) => isAllocated || isNotWorked

/**
 * What was planned is nobody's word until somebody has gone through it or changed it. Where others have told nothing of it,
 * that word is all there is; else it is compared with theirs.
 */
function leavePlan({ before, own, newest }: DiaryVersions): Pick<DiaryVersions, 'before' | 'own'> {
  if (!isOverPlan({ before, newest })) return { before, own }
  const [planned, told] = [before, newest].map(hours.rowsOf) as [PlacedBlock[], PlacedBlock[]]
  const isTold = (row: PlacedBlock) =>
    told.some((there) => there.orderTask.id === row.orderTask.id || isMoved(row, there))
  const isPlanned = (row: PlacedBlock) => planned.some((one) => isSameTask(one, row) && isSame(one, row))
  const leave = (diary: Diary, isLeft: (row: PlacedBlock, task: DiaryTask) => boolean): Diary => ({
    ...diary,
    orderTasks: diary.orderTasks.map((task) => ({
      ...task,
      timeBlocks: task.timeBlocks.filter((block) => isLeft({ ...block, orderTask: task.orderTask }, task)),
    })),
  })
  return {
    before: leave(before, isTold),
    own: leave(own, (row, task) => hasGoneThrough(task) || isTold(row) || !isPlanned(row)),
  }
}

/** Those of both, each as if it had been worked: what others tell of it is compared with what is hidden there. */
function joinTasks(own: Diary, newest: Diary): DiaryTask[] {
  const find = ({ orderTasks }: Diary, { orderTask }: DiaryTask) =>
    orderTasks.find((one) => one.orderTask.id === orderTask.id)
  return [
    ...own.orderTasks.map((task) => ({
      ...task,
      isAllocated: task.isAllocated || !!find(newest, task)?.isAllocated,
      isNotWorked: false,
    })),
    ...newest.orderTasks.filter((task) => !find(own, task)).map((task) => ({ ...task, timeBlocks: [] })),
  ]
}

/** Nobody worked there, as far as others have told nothing else since. */
function isStillNotWorked(orderTaskId: number, { before, sent, newest }: DiaryVersions): boolean {
  const tell = (diary: Diary) =>
    hours
      .rowsOf(diary)
      .filter(({ orderTask }) => orderTask.id === orderTaskId)
      .map((row) => textOf(tellRow(hoursFields(), row, diary)))
      .sort()
  const known = [...(isOverPlan({ before, newest }) ? [] : [before]), ...sent].map(tell)
  const told = tell(newest)
  return told.length === 0 || known.some((one) => isSame(one, told))
}

/** What somebody has changed in a diary, over what the server has by now. */
export function joinDiaries(versions: DiaryVersions): JoinedDiary {
  const { sent, newest } = versions
  const { before, own } = leavePlan(versions)
  const { siteDiaryDBId, order } = newest
  const { client, project, timeAtSite } = newest.summary
  const begun: JoinedDiary = {
    diary: {
      ...own,
      siteDiaryDBId,
      order,
      summary: { ...own.summary, client, project, timeAtSite: timeAtSite ?? own.summary.timeAtSite },
      orderTasks: joinTasks(own, newest),
    },
    known: newest,
    contested: [],
  }
  const over =
    <Row extends object>(list: List<Row>) =>
    (joined: JoinedDiary): JoinedDiary => {
      const next = joinList(list, { before, sent, own: joined.diary, newest: joined.known })
      return { ...next, contested: [...joined.contested, ...next.contested] }
    }
  const lists = [over(weather), over(answers), over(notes), over(items), over(hours)]
  const joined = lists.reduce((begunWith, join) => join(begunWith), begun)
  const notWorked = own.orderTasks.filter((task) => task.isNotWorked).map(({ orderTask }) => orderTask.id)
  const orderTasks = joined.diary.orderTasks.map((task) => ({
    ...task,
    isNotWorked: notWorked.includes(task.orderTask.id) && isStillNotWorked(task.orderTask.id, versions),
  }))
  return { ...joined, diary: { ...joined.diary, orderTasks } }
}
