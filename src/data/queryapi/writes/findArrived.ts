import { isMe } from '#/state/isMe'
import type { FirstTry } from '#/data/writing/sendOnce'
import type { RecordId } from '#/data/writing/tries'
import { descending } from '../fetching/ListQueryParams'
import { askRows, type Question } from '../askRows'
import { taken } from '../offline/outcome'

/** What the look-ups for records that may have arrived have in common. */

type Arguments = Partial<Record<'exact' | 'range' | 'options', object>> & { id?: number }

/** Only what is given is declared: the lists take different arguments. */
export async function ask<Row>(
  field: string,
  selects: Question<Row>['selects'],
  given: Arguments,
): Promise<Row[]> {
  const type = field.replace(/ies$/, 'y').replace(/s$/, '')
  const typeOf = (name: string) =>
    name === 'id' ? 'Int' : `${type}_${name[0]!.toUpperCase()}${name.slice(1)}`
  const declares = Object.fromEntries(Object.keys(given).map((name) => [name, typeOf(name)]))
  const question: Question<Row> = { operation: `getArrived${field}`, field, declares, selects }
  return taken(await askRows(question, given, { isQuiet: true }))
}

export const newestFirst = { order_by: descending('created_time'), limit: 50 }

export type Named = { id: number } | null
type MaybeNamed = { id?: unknown } | null | undefined

/** 0 without one. */
export const idOf = (reference: MaybeNamed): number => Number(reference?.id ?? 0)
export const idsOf = (references: readonly MaybeNamed[] | null | undefined): number[] =>
  (references ?? []).map(idOf).sort((a, b) => a - b)

export interface Made {
  id: number
  created_time: string | null
  created_by: Named
}
/** What `Made` is read by. */
export const made = 'id created_time created_by { id }'
export const withIds = (names: readonly string[]): string => names.map((name) => `${name} { id }`).join(' ')

export const isAnothers = ({ id }: { id: RecordId }, { others }: FirstTry): boolean => !!others?.includes(id)
export const isMadeSince = (row: Made, first: FirstTry): boolean =>
  isMe(row.created_by) && Date.parse(row.created_time ?? '') >= first.since && !isAnothers(row, first)

export interface Corrected extends Made {
  modified_by: Named
}

/** What a first try has left: with all that was sent, or as somebody else, such as the office, has corrected it since. */
export function findOwn<Row extends Corrected>(
  rows: readonly Row[],
  first: FirstTry,
  holdsWhatWasSent: (row: Row) => boolean,
): Row | undefined {
  const own = rows.filter((row) => isMadeSince(row, first))
  return (
    own.findLast(holdsWhatWasSent) ?? own.findLast(({ modified_by }) => !!modified_by && !isMe(modified_by))
  )
}

/** Answers without the contents and places of their files, which are others each time they are stored. */
export const withoutFiles = (answers: readonly object[]): object[] =>
  answers.map((answer) => {
    const { attachments: _, filepaths: __, ...said } = answer as Record<string, unknown>
    return Array.isArray(said.results) ? { ...said, results: withoutFiles(said.results) } : said
  })

/** All that was sent is there. The server may know more of it, such as the addresses of files. */
export function holds(there: unknown, sent: unknown): boolean {
  if (typeof sent !== 'object' || !sent) return (there ?? null) === (sent ?? null)
  if (typeof there !== 'object' || !there) return false
  if (Array.isArray(sent) && (!Array.isArray(there) || there.length !== sent.length)) return false
  return Object.entries(sent).every(([name, part]) => holds(Reflect.get(there, name), part))
}

/** Stands for a picture in what is kept of a try. */
export function fingerprint(data: string | null | undefined): string {
  let sum = 0
  for (let at = 0; at < (data?.length ?? 0); at++) sum = (Math.imul(31, sum) + data!.charCodeAt(at)) | 0
  return `${data?.length ?? 0}/${sum}`
}
