import { isSame, textOf } from '#/state/edits'
import { pairUp } from '#/util/pairUp'
import type { buildSiteDiaryUpdate } from './diaryInput'

export type SentContent = ReturnType<typeof buildSiteDiaryUpdate>
type Row = Record<string, unknown>

const hours = ['start_time', 'start_datetime', 'end_time', 'end_datetime', 'break_time', 'work_items']
/** Fields that say one thing together. The hours are told by their activities, where there are any. */
const groupsOf = (row: Row): string[][] => {
  const groups = row.activities
    ? [[...hours, 'total_time', 'activities']]
    : [hours.slice(0, 2), hours.slice(2, 4)]
  return [...groups, ...Object.keys(row).flatMap((name) => (groups.flat().includes(name) ? [] : [[name]]))]
}
const pick = (row: Row, names: readonly string[]): Row =>
  Object.fromEntries(names.map((name) => [name, row[name]]))

/** The lists of a diary, and by what their rows are known again. */
const lists = {
  timesheets: ({ id }: Row) => id,
  material_transactions: ({ id }: Row) => id,
  notes: textOf,
  additional_answers: ({ field_id }: Row) => field_id,
} satisfies Partial<Record<keyof SentContent, (row: Row) => unknown>>
export type List = keyof typeof lists
const hasIds = (list: List) => list === 'timesheets' || list === 'material_transactions'

interface Circumstances {
  /** What an earlier try has sent, of which no answer came. */
  tried?: SentContent
  onClash(list: List | 'weather', theirs: Row): void
}

/** Without its id, and without pictures, which have other addresses once they are stored. */
const isSameNewRow = ({ id: _id, dockets: _dockets, ...sent }: Row, there: Row) =>
  Object.keys(sent).every((name) => isSame(sent[name], there[name]))

/**
 * Lays what somebody has changed in a diary, between `before` and `own`, over the newest one. `onClash` is told what
 * others have changed there as well; theirs gives way.
 */
export function layOver(
  before: SentContent,
  own: SentContent,
  newest: SentContent,
  { tried, onClash }: Circumstances,
): SentContent {
  /** Gives own fields where they are changed. */
  const decide = (was: Row, mine: Row, theirs: Row, clash: () => void): Row => {
    if (isSame(mine, was) || isSame(mine, theirs)) return theirs
    if (!isSame(theirs, was)) clash()
    return mine
  }
  const mergeRows = (list: List): Row[] | null => {
    const [was, mine, theirs, sent] = [before, own, newest, tried].map(
      (diary) => (diary?.[list] ?? []) as unknown as Row[],
    )
    const find = (rows: Row[] | undefined, row: Row) => {
      const key = lists[list](row)
      return key == null ? undefined : rows!.find((other) => lists[list](other) === key)
    }
    // A try also holds what others had written by then: only rows that get their ids from the server tell whose they are.
    const isNew = (row: Row) => hasIds(list) && !row.id
    const added = sent!.filter(isNew)
    const there = pairUp(
      added,
      theirs!.filter((row) => !find(was, row)),
      isSameNewRow,
    )
    // A try has arrived as a whole: one equal row alone is somebody else's.
    const hasArrived = there.every(Boolean)
    const again = pairUp(mine!, hasArrived ? added : [], (row, one) => isNew(row) && isSameNewRow(row, one))
    const corrected = hasArrived ? there.filter((_, at) => !again.includes(added[at])) : []
    const merged = theirs!.flatMap((row) => {
      if (corrected.includes(row)) return []
      const [known, kept] = [find(was, row), find(mine, row)]
      const clash = () => onClash(list, row)
      if (!known) return [row]
      if (!kept) return (decide(known, {}, row, clash), [])
      const fields = groupsOf(row).map((names) =>
        decide(pick(known, names), pick(kept, names), pick(row, names), clash),
      )
      return [Object.assign({}, ...fields) as Row]
    })
    for (const [at, row] of mine!.entries()) {
      const known = find(was, row)
      if (again[at] || find(theirs, row) || (known && isSame(known, row))) continue
      // Somebody has taken it out: it is a new one.
      if (known) onClash(list, row)
      merged.push(known && 'id' in row ? { ...row, id: list === 'timesheets' ? undefined : null } : row)
    }
    return merged.length || newest[list] ? merged : null
  }
  const [was, mine, theirs] = [before, own, newest].map(({ weather }) => ({ weather }))
  return {
    ...own,
    ...decide(was!, mine!, theirs!, () => onClash('weather', theirs!)),
    ...Object.fromEntries(Object.keys(lists).map((list) => [list, mergeRows(list as List)])),
  }
}
