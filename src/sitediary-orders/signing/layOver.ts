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
  /** What they had made of it each time that it went out without an answer: any of these may be what the server has. */
  tries: readonly Content[]
  own: Content
  /** What the server has by now. */
  newest: Content
}

type MaybeRow = Row | undefined
interface RowVersions {
  was: MaybeRow
  tries: readonly MaybeRow[]
  mine: MaybeRow
  theirs: Row
}

/** Lays what somebody has changed in a diary over the newest one. `onClash` is told what others have changed there as well. */
export function layOver<Content extends SiteDiaryInput>(
  { before, tries, own, newest }: Versions<Content>,
  onClash: (list: List | 'weather', theirs: Row) => void,
): Content {
  const decide = ({ was, tries: sent, mine, theirs }: RowVersions, clash: () => void) => {
    if (isSame(mine, theirs)) return theirs
    if ([was, ...sent].some((one) => isSame(theirs, one))) return mine
    if (isSame(mine, was)) return theirs
    clash()
    return mine
  }
  const mergeRows = (list: List): Row[] | null => {
    const { key, says }: Known = lists[list]
    const rowsOf = (diary?: Content) => (diary?.[list] ?? []) as unknown as Row[]
    const [begun, typed, theirs] = [rowsOf(before), rowsOf(own), rowsOf(newest)]
    const sent = tries.map(rowsOf)
    const find = (rows: readonly Row[], row: Row) =>
      key(row) == null ? undefined : rows.find((other) => key(other) === key(row))
    /** The server makes another one also of what somebody has changed and others have taken out. */
    const isNew = (row: Row) => !find(theirs, row) && !isSame(row, find(begun, row))
    const pairNew = (rows: readonly Row[], others: readonly Row[]) =>
      pairUp(rows, others, (row, other) => isNew(row) && says.every((name) => isSaid(row[name], other[name])))

    const others = theirs.filter((row) => !find(begun, row))
    const arrived = sent.flatMap((rows) => {
      const there = pairNew(rows.filter(isNew), others)
      // A try arrives as a whole: one equal row alone is somebody else's.
      return there.includes(undefined) ? [] : (there as Row[])
    })
    const was = [...begun, ...arrived]
    const known = pairNew(typed, [...new Set(arrived)])
    const mine = typed.map((row, at) => {
      const itself = known[at]
      return itself && 'id' in itself ? { ...row, id: itself.id } : (itself ?? row)
    })

    /** Nothing for what the user has taken out. */
    const merge = (row: Row): MaybeRow => {
      const versions: RowVersions = {
        was: find(was, row),
        tries: sent.map((rows) => find(rows, row)),
        mine: find(mine, row),
        theirs: row,
      }
      if (![versions.was, versions.mine, ...versions.tries].some(Boolean)) return row
      const clash = () => onClash(list, row)
      // A row without an id is told as a whole.
      if (!versions.mine || !('id' in row)) return decide(versions, clash)
      const fields = groupsOf(row).map((names) => {
        const pick = (one: MaybeRow) => one && Object.fromEntries(names.map((name) => [name, one[name]]))
        const { was: first, tries: went, mine: last } = versions
        return decide(
          { was: pick(first), tries: went.map(pick), mine: pick(last), theirs: pick(row)! },
          clash,
        )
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
  const weatherOf = (diary?: Content) => diary && { weather: diary.weather }
  const theirs = { weather: newest.weather }
  return {
    ...own,
    ...decide({ was: weatherOf(before), tries: tries.map(weatherOf), mine: weatherOf(own), theirs }, () =>
      onClash('weather', theirs),
    ),
    ...Object.fromEntries(Object.keys(lists).map((list) => [list, mergeRows(list as List)])),
  }
}
