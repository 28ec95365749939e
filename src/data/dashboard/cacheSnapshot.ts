import type { NormalizedCacheObject, Reference, StoreObject } from '@apollo/client'
import { forEachReference } from './cache/rawRecord'
import { cacheId } from './cacheId'

type Records = Record<string, StoreObject | undefined>

export interface Kept {
  /** Which of the answers to queries stay. */
  isKept(field: string, answer: unknown): boolean
  /** Which days of the daily log stay. */
  isKeptDay(day: StoreObject): boolean
  /** Records that stay although no answer names them. */
  roots: Iterable<string>
}

/** A snapshot of the cache cut down to some answers and everything that they lead to. */
export function reduceSnapshot(
  { __META, ...stored }: NormalizedCacheObject,
  kept: Kept,
): NormalizedCacheObject {
  const all: Records = stored
  const fields = Object.entries(all.ROOT_QUERY ?? {}).filter((answer) => kept.isKept(...answer))
  const root: StoreObject = Object.fromEntries(fields)
  if (root.dailyLogs)
    root.dailyLogs = (root.dailyLogs as unknown as Reference[]).filter(({ __ref }) => {
      const day = all[__ref]
      return !!day && kept.isKeptDay(day)
    })
  const records: Records = { ROOT_QUERY: { __typename: 'Query', ...root } }
  const waiting: string[] = []
  const take = (id: string) => {
    if (records[id] || !all[id]) return
    records[id] = all[id]
    waiting.push(id)
  }
  forEachReference(root, take)
  for (const id of kept.roots) take(id)
  for (let id = waiting.pop(); id; id = waiting.pop()) {
    const record = records[id]!
    forEachReference(record, take)
    // An allocation names its timesheet by the id alone.
    if (record.timesheetGlobalId) take(cacheId('Timesheet', String(record.timesheetGlobalId)))
  }
  const extraRootIds = __META?.extraRootIds.filter((id) => records[id]) ?? []
  return { ...records, __META: { extraRootIds } } as NormalizedCacheObject
}

const isPicture = (field: string, value: unknown) =>
  typeof value === 'string' && value.startsWith('data:') && !/signature/i.test(field)

/** Pictures that were picked but not sent are too big to be kept; signatures stay. */
export function withoutPictures(snapshot: NormalizedCacheObject): NormalizedCacheObject {
  const copy: NormalizedCacheObject = { ...snapshot }
  for (const [id, record] of Object.entries(snapshot)) {
    const fields = Object.entries(record ?? {})
    if (id !== '__META' && fields.some(([name, value]) => isPicture(name, value)))
      copy[id] = Object.fromEntries(fields.filter(([name, value]) => !isPicture(name, value)))
  }
  return copy
}
