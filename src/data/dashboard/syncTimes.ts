import { DateTime } from 'luxon'
import { earliestServerTime } from '#/util/serverTime'

/** An answer younger than this needs no new one. */
export const STALE_AFTER_MS = 300_000

/** By operation name: the epoch milliseconds, at the server, at which the last answer without errors was asked for. */
let syncTimes: Record<string, number> = {}

export const getSyncTimes = (): Readonly<Record<string, number>> => syncTimes

export function setSyncTimes(times: Record<string, number>): void {
  syncTimes = { ...times }
  for (const name of Object.keys(times)) if (name.includes(' ') && isSyncStale(name)) delete syncTimes[name]
}

/** A part of what an operation can be asked for has a time of its own; an old one of these is of no use. */
export const partName = (operationName: string, part: string): string => `${operationName} ${part}`

export function markSynced(operationName: string, askedAt = earliestServerTime()): void {
  syncTimes[operationName] = askedAt
}

/** Nothing when it lies ahead: the clock was wrong then. */
export const lastSyncedAt = (operationName: string): DateTime | undefined =>
  syncTimes[operationName]! <= earliestServerTime()
    ? DateTime.fromMillis(syncTimes[operationName]!)
    : undefined

export const isSyncStale = (operationName: string): boolean =>
  !(Math.abs(earliestServerTime() - (syncTimes[operationName] ?? -Infinity)) <= STALE_AFTER_MS)
