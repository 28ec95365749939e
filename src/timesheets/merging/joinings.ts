import type { ActivityTimeInput } from '#/data/dashboard/documents'
import { areHoursContested, type Hours, mergeEntries, textOfHours } from './mergeEntries'

/** How two versions of a field are compared, and how they become one. */
export interface Joining<Value> {
  /** What tells the value from another: the same for the same value, however it is written. */
  essence(value: Value, version: Hours): unknown
  /** `mine` and `theirs` were made from `base`; `versions` are the timesheets around them. */
  join(base: Value, mine: Value, theirs: Value, versions: readonly [Hours, Hours, Hours]): Value
  /** Both sides have changed the same thing, and only one of them can be right. */
  isContested?(base: Value, mine: Value, theirs: Value, versions: readonly [Hours, Hours, Hours]): boolean
}

export const isSameOrEmpty = (a: unknown, b: unknown) =>
  JSON.stringify(a || null) === JSON.stringify(b || null)

/** Of a field that both sides have changed, the worker's own value counts. */
export const ownFirst = <Value>(): Joining<Value> => ({
  essence: (value) => value || null,
  join: (base, mine, theirs) => (isSameOrEmpty(mine, base) ? theirs : mine),
  isContested: (base, mine, theirs) =>
    !isSameOrEmpty(mine, base) && !isSameOrEmpty(theirs, base) && !isSameOrEmpty(mine, theirs),
})

type Text = string | null | undefined

/** What was written after a text; all of it where the text itself was changed. */
const addedTo = (base: string, text: string) =>
  base && text.startsWith(base) && /^\s/.test(text.slice(base.length)) ? text.slice(base.length).trim() : text

const hasNote = (text: string, note: string) =>
  !note || [' ', '\n'].some((end) => `\n${text}\n`.includes(`\n${note}${end}`))

/** What was written on both sides stays, one note below the other, and what both have gone on from stands there once. */
export const notes: Joining<Text> = {
  essence: (text) => text || null,
  join(before, own, others) {
    const [base, mine, theirs] = [before ?? '', own ?? '', others ?? '']
    if (mine === base || theirs.includes(mine)) return theirs
    if (theirs === base || mine.includes(theirs)) return mine
    const isShared = (line: string) => !!line && [base, theirs].every((text) => hasNote(text, line))
    const lines = addedTo(base, mine).split('\n')
    const added = lines.filter((line) => !isShared(line)).join('\n')
    return hasNote(theirs, added) ? theirs : `${theirs}\n${added}`
  },
}

type List<Item> = Item[] | null | undefined
/**
 * The others' list without what was removed here, and with what was added. Of two entries that can't both be right the
 * worker's own counts.
 */
export function listOf<Item>(
  nameOf: (item: Item) => string,
  excludes: (one: Item, other: Item) => boolean = () => false,
): Joining<List<Item>> {
  const compare = (...lists: readonly List<Item>[]) => {
    const [base, mine, theirs] = lists.map((list) => new Map(list?.map((item) => [nameOf(item), item])))
    const added = [...mine!].filter(([name]) => !base!.has(name) && !theirs!.has(name))
    const kept = [...theirs!].filter(([name]) => mine!.has(name) || !base!.has(name))
    const fitting = kept.filter(([, item]) => !added.some(([, own]) => excludes(own, item)))
    return { joined: [...fitting, ...added], isContested: fitting.length < kept.length }
  }
  return {
    essence: (list) => (list ?? []).map(nameOf).sort(),
    join: (base, mine, theirs) => compare(base, mine, theirs).joined.map(([, item]) => item),
    isContested: (base, mine, theirs) => compare(base, mine, theirs).isContested,
  }
}

/** Each moment as the side has it that changed it last. */
export const hours: Joining<ActivityTimeInput[] | null | undefined> = {
  essence: (_, version) => textOfHours(version),
  join: (base, _mine, _theirs, [before, own, others]) => mergeEntries(base ? before : undefined, own, others),
  isContested: (_base, _mine, _theirs, versions) => areHoursContested(...versions),
}
