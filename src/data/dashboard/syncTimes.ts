import { DateTime } from 'luxon'

/** An answer younger than this needs no new one. */
export const STALE_AFTER_MS = 300_000

/** By operation name: the epoch milliseconds at which the last answer without errors was asked for. */
let syncTimes: Record<string, number> = {}

export const getSyncTimes = (): Readonly<Record<string, number>> => syncTimes

export function setSyncTimes(times: Record<string, number>): void {
  syncTimes = { ...times }
}

export function markSynced(operationName: string, askedAt = Date.now()): void {
  syncTimes[operationName] = askedAt
}

export const lastSyncedAt = (operationName: string): DateTime | undefined =>
  operationName in syncTimes ? DateTime.fromMillis(syncTimes[operationName]!) : undefined

export const isSyncStale = (operationName: string): boolean =>
  !(Date.now() - (syncTimes[operationName] ?? -Infinity) <= STALE_AFTER_MS)
