import type { SiteDiaryInput } from '#/data/queryapi/writes/siteDiaries'
import { isSame, textOf } from '#/state/edits'
import { isStoredAt } from '#/util/isStoredAt'
import { pairUp } from '#/util/pairUp'

type Row = Record<string, unknown>

interface Known {
  /** By what the server's row is known again. */
  key(row: Row): unknown
  /** By what a row that was sent is, before anybody knows its key. */
  says: readonly string[]
}
const byId = ({ id }: Row) => id
/** The lists of a diary. */
const lists = {
  timesheets: { key: byId, says: ['user', 'task', 'start_datetime', 'end_datetime'] },
  material_transactions: {
    key: byId,
    says: ['material', 'quantity', 'rate', 'work_item', 'asset', 'supplier', 'comments'],
  },
  notes: { key: textOf, says: ['description', 'attachment'] },
  additional_answers: { key: ({ field_id }) => field_id, says: ['field_id'] },
} satisfies Partial<Record<keyof SiteDiaryInput, Known>>
export type List = keyof typeof lists

const hours = ['start_time', 'start_datetime', 'end_time', 'end_datetime', 'break_time', 'work_items']
/** Fields that say one thing together. The hours are told by their activities, where there are any. */
const groupsOf = (row: Row): string[][] => {
  const groups = row.activities
    ? [[...hours, 'total_time', 'activities']]
    : [hours.slice(0, 2), hours.slice(2, 4)]
  return [...groups, ...Object.keys(row).flatMap((name) => (groups.flat().includes(name) ? [] : [[name]]))]
}

/** A file has another address once it is stored. */
const isSaid = (sent: unknown, there: unknown) =>
  isSame(sent, there) || (/^https?:/.test(String(there)) && isStoredAt(String(there), String(sent)))

interface Versions<Content> {
  /** What somebody has begun with. */
  before?: Content
  /** What they had made of it when it went out without an answer. */
  sent?: Content
  own: Content
  /** What the server has by now. */
  newest: Content
}

/** Lays what somebody has changed in a diary over the newest one. `onClash` is told what others have changed there as well. */
export function layOver<Content extends SiteDiaryInput>(
  { before, sent, own, newest }: Versions<Content>,
  onClash: (list: List | 'weather', theirs: Row) => void,
): Content {
  /** Each is absent where that version doesn't have the row. */
  const decide = ([was, tried, mine, theirs]: (Row | undefined)[], clash: () => void) => {
    if (isSame(mine, theirs)) return theirs
    if (isSame(theirs, was) || isSame(theirs, tried)) return mine
    if (isSame(mine, was)) return theirs
    clash()
    return mine
  }
  const mergeRows = (list: List): Row[] | null => {
    const { key, says }: Known = lists[list]
    const [begun, tried, typed, theirs] = [before, sent, own, newest].map(
      (diary) => (diary?.[list] ?? []) as unknown as Row[],
    ) as [Row[], Row[], Row[], Row[]]
    const find = (rows: readonly Row[], row: Row) =>
      key(row) == null ? undefined : rows.find((other) => key(other) === key(row))
    /** The server makes another one also of what somebody has changed and others have taken out. */
    const isNew = (row: Row) => !find(theirs, row) && !isSame(row, find(begun, row))
    const pairNew = (rows: readonly Row[], others: readonly Row[]) =>
      pairUp(rows, others, (row, other) => isNew(row) && says.every((name) => isSaid(row[name], other[name])))

    const there = pairNew(
      tried.filter(isNew),
      theirs.filter((row) => !find(begun, row)),
    )
    // A try has arrived as a whole: one equal row alone is somebody else's.
    const arrived = there.includes(undefined) ? [] : (there as Row[])
    const was = [...begun, ...arrived]
    const known = pairNew(typed, arrived)
    const mine = typed.map((row, at) => {
      const itself = known[at]
      return itself && 'id' in itself ? { ...row, id: itself.id } : (itself ?? row)
    })

    /** Nothing for what the user has taken out. */
    const merge = (row: Row): Row | undefined => {
      const versions = [was, tried, mine].map((rows) => find(rows, row))
      if (!versions.some(Boolean)) return row
      const clash = () => onClash(list, row)
      // A row without an id is told as a whole.
      if (!versions[2] || !('id' in row)) return decide([...versions, row], clash)
      const fields = groupsOf(row).map((names) => {
        const pick = (one?: Row) => one && Object.fromEntries(names.map((name) => [name, one[name]]))
        return decide([...versions, row].map(pick), clash)
      })
      return Object.assign({}, ...fields) as Row
    }
    const merged = theirs.map(merge).filter((row) => !!row)
    for (const row of mine.filter(isNew)) {
      const isKnown = !!find(was, row)
      if (isKnown) onClash(list, row)
      merged.push(isKnown && 'id' in row ? { ...row, id: list === 'timesheets' ? undefined : null } : row)
    }
    return merged.length || newest[list] ? merged : null
  }
  const weathers = [before, sent, own, newest].map((diary) => diary && { weather: diary.weather })
  return {
    ...own,
    ...decide(weathers, () => onClash('weather', weathers[3]!)),
    ...Object.fromEntries(Object.keys(lists).map((list) => [list, mergeRows(list as List)])),
  }
}
