import { t } from '#/foundation/texts/translator'
import { isSame, textOf } from '#/state/edits'
import { pairUp } from '#/util/pairUp'
import { placeBlock, workedTasks, type Diary, type DiaryTask } from './Diary'
import { hoursFields, itemFields, tellRow, type DiaryField } from './diaryFields'
import { tellNote } from './diaryInput'
import { idThere, type DiaryMaterial, type DiaryNote, type OfServer } from './diaryRecords'
import { formatMinutesAs12Hour } from './diaryTime'
import type { TimeBlock } from './TimeBlock'

interface DiaryVersions {
  /** As the server had it when its user began, or as it was planned; null of an older draft. */
  before: Diary | null
  /** What they had made of it each time that it went out without an answer: any of these may be what the server has. */
  sent: readonly Diary[]
  own: Diary
  /** What the server has by now. */
  newest: Diary
}

interface JoinedDiary {
  diary: Diary
  /** What the server has, with its rows under the ids that they have here. */
  known: Diary
  /** In words, what others have made of the things that were changed here as well: those stay as they are here. */
  contested: string[]
}

/** A list of a diary: how its rows are known again, and told. */
interface List<Row> {
  rowsOf(diary: Diary): readonly Row[]
  lay(diary: Diary, rows: readonly Row[]): Diary
  /** Stays while a user changes the row, whatever the server calls it by then: its page may be open. */
  idOf(row: Row): string
  /** Whether the ids tell that this is the same row. */
  isNamed(row: Row, there: Row): boolean
  nameAs(row: Row, id: string): Row
  fields(): readonly DiaryField<Row>[]
  /** The same, where the ids don't tell. */
  isSaid(row: Row, there: Row): boolean
  /** Two people may have filled the same place. */
  places?: readonly ((row: Row, there: Row) => boolean)[]
  /** For a row that somebody else has taken out of the server's diary. */
  anew(row: Row): Row
  describe(row: Row): string
}

function joinList<Row extends object>(list: List<Row>, versions: DiaryVersions): JoinedDiary {
  const { rowsOf, idOf, isSaid, places = [] } = list
  const { before, sent, own, newest } = versions
  const fields = list.fields()
  const find = (diary: Diary | null, id: string) =>
    diary ? rowsOf(diary).find((row) => idOf(row) === id) : undefined
  const tell = (field: DiaryField<Row>, diary: Diary | null, row: Row | undefined) =>
    row && diary ? textOf(field.tell(row, diary)) : undefined

  const theirs = rowsOf(newest)
  const left = new Set(theirs)
  /** The server's rows, by the ids that they have here. */
  const there = new Map<string, Row>()
  const match = (rows: readonly Row[], others: readonly (Row | undefined)[]) =>
    rows.forEach((row, at) => {
      const other = others[at]
      if (other && left.delete(other)) there.set(idOf(row), other)
    })
  const lacking = (diary: Diary | null) => (diary ? rowsOf(diary).filter((row) => !there.has(idOf(row))) : [])
  for (const diary of [before, own]) {
    const known = lacking(diary)
    match(known, pairUp(known, [...left], list.isNamed))
  }
  // The server may have made them anew, as they were or as they were sent since.
  for (const version of [before, ...sent, own]) {
    const known = lacking(version).filter((row) => find(before, idOf(row)))
    match(known, pairUp(known, [...left], isSaid))
  }
  const arrived = new Set<string>()
  for (const version of sent) {
    const added = lacking(version).filter((row) => !find(before, idOf(row)))
    const others = pairUp(added, [...left], isSaid)
    // A try arrives as a whole: one equal row alone is somebody else's.
    if (others.includes(undefined)) continue
    match(added, others)
    for (const row of added) arrived.add(idOf(row))
  }
  for (const isPlace of places) {
    const added = lacking(own)
    match(added, pairUp(added, [...left], isPlace))
  }

  const contested: string[] = []
  /** Nothing for what was taken out here. */
  const join = (id: string, row: Row): Row | undefined => {
    const [was, mine] = [find(before, id), find(own, id)]
    const whose = fields.map((field) => {
      const [told, typed] = [tell(field, newest, row), tell(field, own, mine)]
      const begunWith = tell(field, before, was)
      if (told === typed) return 'theirs'
      const earlier = sent.map((version) => tell(field, version, find(version, id)))
      // Who has signed what was planned has said so.
      if (!before?.isPlan) earlier.push(begunWith)
      if (arrived.has(id) || earlier.includes(told)) return 'mine'
      return mine && typed === begunWith ? 'theirs' : 'contested'
    })
    if (whose.includes('contested')) contested.push(list.describe(row))
    return (
      mine &&
      fields.reduce(
        (joined, field, at) => (whose[at] === 'theirs' ? joined : { ...joined, ...field.take(mine, joined) }),
        row,
      )
    )
  }
  const idHere = new Map([...there].map(([id, row]) => [row, id]))
  const rows: Row[] = []
  const known = theirs.map((row) => {
    const id = idHere.get(row)
    const named = id === undefined ? row : list.nameAs(row, id)
    const joined = id === undefined ? row : join(id, named)
    if (joined) rows.push(joined)
    return named
  })
  for (const row of lacking(own)) {
    const was = find(before, idOf(row))
    // What has gone out without it was changed here.
    const isGone = was && sent.every((version) => find(version, idOf(row)))
    if (isGone && fields.every((field) => tell(field, own, row) === tell(field, before, was))) continue
    if (isGone) contested.push(list.describe(row))
    rows.push(was && !before?.isPlan ? list.anew(row) : row)
  }
  return { diary: list.lay(own, rows), known: list.lay(newest, known), contested }
}

type PlacedBlock = TimeBlock & Pick<DiaryTask, 'orderTask'>

/** Into their order tasks. */
const layHours = (diary: Diary, rows: readonly PlacedBlock[]): Diary => ({
  ...diary,
  orderTasks: diary.orderTasks.map((task) =>
    rows
      .filter(({ orderTask }) => orderTask.id === task.orderTask.id)
      .reduce((placed, { orderTask: _in, ...block }) => placeBlock(placed, block), {
        ...task,
        timeBlocks: [],
        furtherBlocks: [],
      } as DiaryTask),
  ),
})

const isSameTask = (row: PlacedBlock, there: PlacedBlock) =>
  row.worker.id === there.worker.id && row.orderTask.id === there.orderTask.id
/** Nobody works in two order tasks at once: somebody has moved them. */
const isAtOnce = (row: PlacedBlock, there: PlacedBlock) =>
  row.worker.id === there.worker.id && row.time.start < there.time.end && there.time.start < row.time.end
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
    workedTasks(diary).flatMap(({ orderTask, timeBlocks, furtherBlocks = [] }) =>
      // In this order the same ones are placed first again.
      [...furtherBlocks, ...timeBlocks].map((block) => ({ ...block, orderTask })),
    ),
  lay: layHours,
  fields: () => [place, ...hoursFields()],
  isSaid: (row, there) =>
    row.worker.id === there.worker.id &&
    row.orderTask.task.id === there.orderTask.task.id &&
    row.time.start === there.time.start &&
    row.time.end === there.time.end,
  places: [isSameTask, isAtOnce],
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

const answers: List<{ field_id?: unknown }> = {
  ...whole,
  ...byId(({ field_id }) => String(field_id)),
  rowsOf: ({ additionalAnswers }) => additionalAnswers ?? [],
  lay: (diary, rows) => ({
    ...diary,
    additionalAnswers: rows.length > 0 ? [...rows] : diary.additionalAnswers && [],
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
  if (!before?.isPlan) return { before, own }
  const [planned, told] = [before, newest].map(hours.rowsOf) as [PlacedBlock[], PlacedBlock[]]
  const isTold = (row: PlacedBlock) =>
    told.some((there) => there.orderTask.id === row.orderTask.id || isAtOnce(row, there))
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
    ...newest.orderTasks
      .filter((task) => !find(own, task))
      .map((task) => ({ ...task, timeBlocks: [], furtherBlocks: [] })),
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
  const known = [...(before && !before.isPlan ? [before] : []), ...sent].map(tell)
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
