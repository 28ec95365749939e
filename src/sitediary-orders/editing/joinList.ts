import { textOf } from '#/state/edits'
import { pairUp } from '#/util/pairUp'
import type { Diary } from '../models/Diary'
import type { DiaryField } from '../models/diaryFields'

/** A diary with all that tells its user's own work from that of others. */
export interface EditedDiary {
  /** As its user has made it. */
  own: Diary
  /** As the server had it when they began, or as it was planned. */
  before: Diary
  /** What they had made of it each time that it went out without an answer: any of these may be what the server has. */
  sent: readonly Diary[]
}

export interface DiaryVersions extends EditedDiary {
  /** What the server has by now. */
  newest: Diary
}

/** What was planned is nobody's word, and is compared with what others have told of the day. */
export const isOverPlan = ({ before, newest }: Pick<DiaryVersions, 'before' | 'newest'>): boolean =>
  !!before.isPlan && !newest.isPlan

export interface JoinedDiary {
  diary: Diary
  /** What the server has, with its rows under the ids that they have here. */
  known: Diary
  /** In words, what others have made of the things that were changed here as well: those stay as they are here. */
  contested: string[]
}

/** A list of a diary: how its rows are known again, and told. */
export interface List<Row> {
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

export function joinList<Row extends object>(list: List<Row>, versions: DiaryVersions): JoinedDiary {
  const { rowsOf, idOf, isSaid, places = [] } = list
  const { before, sent, own, newest } = versions
  const fields = list.fields()
  const find = (diary: Diary, id: string) => rowsOf(diary).find((row) => idOf(row) === id)
  const tell = (field: DiaryField<Row>, diary: Diary, row: Row | undefined) =>
    row && textOf(field.tell(row, diary))

  const theirs = rowsOf(newest)
  const left = new Set(theirs)
  /** The server's rows, by the ids that they have here. */
  const there = new Map<string, Row>()
  const match = (rows: readonly Row[], others: readonly (Row | undefined)[]) =>
    rows.forEach((row, at) => {
      const other = others[at]
      if (other && left.delete(other)) there.set(idOf(row), other)
    })
  const lacking = (diary: Diary) => rowsOf(diary).filter((row) => !there.has(idOf(row)))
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
      if (!isOverPlan(versions)) earlier.push(begunWith)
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
    rows.push(was && !before.isPlan ? list.anew(row) : row)
  }
  return { diary: list.lay(own, rows), known: list.lay(newest, known), contested }
}
