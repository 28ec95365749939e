import type { SiteDiaryInput } from '#/data/queryapi/writes/siteDiaries'
import { isSame, textOf } from '#/state/edits'
import { isStoredAt } from '#/util/isStoredAt'
import { pairUp } from '#/util/pairUp'

type Row = Record<string, unknown>

/** The lists of a diary, and by what their rows are known again. */
const lists = {
  timesheets: ({ id }: Row) => id,
  material_transactions: ({ id }: Row) => id,
  notes: textOf,
  additional_answers: ({ field_id }: Row) => field_id,
} satisfies Partial<Record<keyof SiteDiaryInput, (row: Row) => unknown>>
export type List = keyof typeof lists

const hours = ['start_time', 'start_datetime', 'end_time', 'end_datetime', 'break_time', 'work_items']
/** Fields that say one thing together. The hours are told by their activities, where there are any. */
const groupsOf = (row: Row): string[][] => {
  const groups = row.activities
    ? [[...hours, 'total_time', 'activities']]
    : [hours.slice(0, 2), hours.slice(2, 4)]
  return [...groups, ...Object.keys(row).flatMap((name) => (groups.flat().includes(name) ? [] : [[name]]))]
}

/** Without its id, and without a docket's picture, which has another address once it is stored. */
const isSameNewRow = ({ id: _id, dockets: _dockets, ...sent }: Row, there: Row) =>
  Object.keys(sent).every(
    (name) =>
      isSame(sent[name], there[name]) ||
      (name === 'attachment' && isStoredAt(there[name] as string | null, sent[name] as string | null)),
  )

interface Edit<Content> {
  /** What somebody has begun with. */
  before: Content
  /** What they had made of it when it went out without an answer. */
  sent?: Content
  own: Content
  /** What the server has by now. */
  newest: Content
}

/** Lays what somebody has changed in a diary over the newest one. `onClash` is told what others have changed there as well. */
export function layOver<Content extends SiteDiaryInput>(
  { before, sent, own, newest }: Edit<Content>,
  onClash: (list: List | 'weather', theirs: Row) => void,
): Content {
  type MaybeRow = Row | undefined
  const decide = (was: MaybeRow, tried: MaybeRow, mine: MaybeRow, theirs: MaybeRow, clash: () => void) => {
    if (isSame(mine, theirs)) return theirs
    if (isSame(theirs, was) || isSame(theirs, tried)) return mine
    if (isSame(mine, was)) return theirs
    clash()
    return mine
  }
  const mergeRows = (list: List): Row[] | null => {
    const find = (rows: readonly Row[], row: Row) => {
      const key = lists[list](row)
      return key == null ? undefined : rows.find((other) => lists[list](other) === key)
    }
    const rowsOf = (diary?: Content) => (diary?.[list] ?? []) as unknown as Row[]
    const [was, theirs] = [rowsOf(before), rowsOf(newest)]
    /** The server makes another one of what somebody has changed and others have taken out. */
    const isNew = (row: Row) => !find(theirs, row) && !isSame(row, find(was, row))

    const there = pairUp(
      rowsOf(sent).filter(isNew),
      theirs.filter((row) => !find(was, row)),
      isSameNewRow,
    )
    // A try has arrived as a whole: one equal row alone is somebody else's.
    const arrived = there.includes(undefined) ? [] : (there as Row[])
    const asArrived = (rows: Row[]) => {
      const known = pairUp(rows, arrived, (row, one) => isNew(row) && isSameNewRow(row, one))
      return rows.map((row, at) => known[at] ?? row)
    }
    const [tried, mine] = [asArrived(rowsOf(sent)), asArrived(rowsOf(own))]

    const merged = theirs.flatMap((row) => {
      const [known, gone, kept] = [find(was, row), find(tried, row), find(mine, row)]
      const clash = () => onClash(list, row)
      if (!kept && !known && !gone) return [row]
      if (!kept) return (decide(known, gone, undefined, row, clash), [])
      // What has no id is told as a whole.
      if (!('id' in row)) return [decide(known, gone, kept, row, clash)!]
      const pick = (names: string[], from?: Row) =>
        from && Object.fromEntries(names.map((name) => [name, from[name]]))
      const fields = groupsOf(row).map((names) =>
        decide(pick(names, known), pick(names, gone), pick(names, kept), pick(names, row), clash),
      )
      return [Object.assign({}, ...fields) as Row]
    })
    for (const row of mine.filter(isNew)) {
      const known = find(was, row)
      if (known) onClash(list, row)
      merged.push(known && 'id' in row ? { ...row, id: list === 'timesheets' ? undefined : null } : row)
    }
    return merged.length || newest[list] ? merged : null
  }
  const [was, tried, mine, theirs] = [before, sent, own, newest].map((one) => one && { weather: one.weather })
  return {
    ...own,
    ...decide(was, tried, mine, theirs, () => onClash('weather', theirs!)),
    ...Object.fromEntries(Object.keys(lists).map((list) => [list, mergeRows(list as List)])),
  }
}
