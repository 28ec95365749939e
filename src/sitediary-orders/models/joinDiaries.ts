import { t } from '#/foundation/texts/translator'
import { isSame, textOf } from '#/state/edits'
import { pairUp } from '#/util/pairUp'
import { placeBlock, workedTasks, type Diary, type DiaryTask } from './Diary'
import { hoursFields, itemFields, type DiaryField } from './diaryFields'
import { tellNote } from './diaryInput'
import type { DiaryMaterial, DiaryNote } from './diaryRecords'
import { formatMinutesAs12Hour } from './diaryTime'
import type { TimeBlock } from './TimeBlock'

interface DiaryVersions {
  /** As the server had it when its user began, or as it was first made for them. */
  before: Diary | null
  /** What they had made of it each time that it went out without an answer: any of these may be what the server has. */
  sent: readonly Diary[]
  own: Diary
  /** What the server has by now. */
  newest: Diary
}

interface JoinedDiary {
  diary: Diary
  /** In words, what others have made of the things that were changed here as well: those stay as they are here. */
  contested: string[]
}

/** A list of a diary: how its rows are known again, and told. */
interface List<Row> {
  rowsOf(diary: Diary): readonly Row[]
  lay(diary: Diary, rows: readonly Row[]): Diary
  /** Stays while a user changes the row; the server gives its own. */
  idOf(row: Row): string
  fields(): readonly DiaryField<Row>[]
  /** Whether this is the same row, where the ids don't tell. */
  isSaid(row: Row, there: Row): boolean
  /** Two people may have filled the same place. */
  isPlace?(row: Row, there: Row): boolean
  /** For a row that somebody else has taken out of the server's diary. */
  anew(row: Row): Row
  describe(row: Row): string
}

function joinList<Row extends object>(list: List<Row>, versions: DiaryVersions): JoinedDiary {
  const { rowsOf, idOf, isSaid, isPlace } = list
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
    match(
      known,
      pairUp(known, [...left], (row, other) => idOf(row) === idOf(other)),
    )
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
  if (isPlace) {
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
      const earlier = [begunWith, ...sent.map((version) => tell(field, version, find(version, id)))]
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
  const rows = theirs.flatMap((row) => (idHere.has(row) ? (join(idHere.get(row)!, row) ?? []) : [row]))
  for (const row of lacking(own)) {
    const was = find(before, idOf(row))
    if (was && fields.every((field) => tell(field, own, row) === tell(field, before, was))) continue
    if (was) contested.push(list.describe(row))
    rows.push(was ? list.anew(row) : row)
  }
  return { diary: list.lay(own, rows), contested }
}

type PlacedBlock = TimeBlock & Pick<DiaryTask, 'orderTask'>

/** Into their order tasks; one that was not worked keeps what it has. */
function layHours(diary: Diary, rows: readonly PlacedBlock[]): Diary {
  const orderTasks = diary.orderTasks.map((task) =>
    task.isNotWorked
      ? task
      : rows
          .filter(({ orderTask }) => orderTask.id === task.orderTask.id)
          .reduce((placed, { orderTask: _in, ...block }) => placeBlock(placed, block), {
            ...task,
            timeBlocks: [],
            furtherBlocks: [],
          } as DiaryTask),
  )
  return { ...diary, orderTasks }
}

const hours: List<PlacedBlock> = {
  rowsOf: (diary) =>
    workedTasks(diary).flatMap(({ orderTask, timeBlocks, furtherBlocks = [] }) =>
      // In this order the same ones are placed first again.
      [...furtherBlocks, ...timeBlocks].map((block) => ({ ...block, orderTask })),
    ),
  lay: layHours,
  idOf: ({ timesheet, worker, orderTask }) =>
    timesheet ? String(timesheet.id) : `${worker.id} in ${orderTask.id}`,
  fields: hoursFields,
  isSaid: (row, there) =>
    row.worker.id === there.worker.id &&
    row.orderTask.task.id === there.orderTask.task.id &&
    row.time.start === there.time.start &&
    row.time.end === there.time.end,
  isPlace: (row, there) => row.worker.id === there.worker.id && row.orderTask.id === there.orderTask.id,
  anew: ({ timesheet: _gone, ...row }) => row,
  describe: ({ worker, time }) =>
    `${worker.name} ${formatMinutesAs12Hour(time.start)} - ${formatMinutesAs12Hour(time.end)}`,
}

const itemSays = ({ material, quantity, rate, workItemCode, asset, supplier, comments }: DiaryMaterial) => [
  ...[material, workItemCode, asset, supplier].map((linked) => linked?.id),
  quantity,
  rate,
  comments || null,
]
const items: List<DiaryMaterial> = {
  rowsOf: ({ materialTransactions }) => materialTransactions,
  lay: (diary, materialTransactions) => ({ ...diary, materialTransactions }),
  idOf: ({ id }) => id,
  fields: () => itemFields,
  isSaid: (row, there) => isSame(itemSays(row), itemSays(there)),
  anew: (row) => ({ ...row, id: `_${row.id}` }),
  describe: ({ material, quantity }) => `${material.name} ${quantity}`,
}

const notes: List<DiaryNote> = {
  rowsOf: (diary) => diary.notes,
  lay: (diary, rows) => ({ ...diary, notes: rows }),
  idOf: ({ id }) => id,
  fields: () => [{ tell: tellNote, take: ({ description, attachment }) => ({ description, attachment }) }],
  isSaid: (row, there) => isSame(tellNote(row), tellNote(there)),
  anew: (row) => ({ ...row, id: `_${row.id}` }),
  describe: ({ description }) => description || t('siteDiary.notes'),
}

/** Told as a whole, by a name that never changes. */
const whole = {
  fields: () => [{ tell: (row: object) => row, take: <Row>(row: Row) => row }],
  isSaid: () => false,
  anew: <Row>(row: Row) => row,
}

const answers: List<{ field_id?: unknown }> = {
  rowsOf: ({ additionalAnswers }) => additionalAnswers ?? [],
  lay: (diary, rows) => ({
    ...diary,
    additionalAnswers: rows.length > 0 ? [...rows] : diary.additionalAnswers && [],
  }),
  idOf: ({ field_id }) => String(field_id),
  ...whole,
  describe: () => t('siteDiary.additionalQuestions'),
}

const weather: List<Pick<Diary['summary'], 'weather'>> = {
  rowsOf: ({ summary }) => [{ weather: summary.weather }],
  lay: (diary, [row]) => ({ ...diary, summary: { ...diary.summary, ...row } }),
  idOf: () => 'weather',
  ...whole,
  describe: (row) => row.weather ?? t('siteDiary.weather'),
}

/** Those of both, without the hours that others have written meanwhile. */
function joinTasks(own: Diary, newest: Diary): DiaryTask[] {
  const inOwn = ({ orderTask }: DiaryTask) =>
    own.orderTasks.some((task) => task.orderTask.id === orderTask.id)
  const empty = { timeBlocks: [], furtherBlocks: [] }
  return [
    ...own.orderTasks.map((task) => {
      const other = newest.orderTasks.find(({ orderTask }) => orderTask.id === task.orderTask.id)
      const isAllocated = task.isAllocated || !!other?.isAllocated
      // Somebody has worked there after all.
      const isWorked = task.isNotWorked && other && other.timeBlocks.length > 0
      return { ...task, isAllocated, ...(isWorked && { ...empty, isNotWorked: false }) }
    }),
    ...newest.orderTasks.filter((task) => !inOwn(task)).map((task) => ({ ...task, ...empty })),
  ]
}

/** What somebody has changed in a diary, over what the server has by now. */
export function joinDiaries({ before, sent, own, newest }: DiaryVersions): JoinedDiary {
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
    contested: [],
  }
  const over =
    <Row extends object>(list: List<Row>) =>
    (joined: JoinedDiary): JoinedDiary => {
      const next = joinList(list, { before, sent, own: joined.diary, newest })
      return { ...next, contested: [...joined.contested, ...next.contested] }
    }
  const lists = [over(weather), over(answers), over(notes), over(items), over(hours)]
  return lists.reduce((joined, join) => join(joined), begun)
}
