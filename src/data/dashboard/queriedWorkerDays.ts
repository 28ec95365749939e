/*
 * Keeps a list of dates in a reactive variable, with a stored copy under one key. Recording
 * changes memory only; the copy follows when the list is saved.
 */
import { makeVar } from '@apollo/client'
import { storageService } from '#/offline/storageService'

const KEY = 'offline.queriedWorkerDayDates'

/** The days that the server was asked for, as YYYY-MM-DD. */
export const queriedWorkerDayDates = makeVar<readonly string[]>([])

export function recordQueriedWorkerDayDate(date: string): void {
  const dates = queriedWorkerDayDates()
  // A new array, because a reactive variable ignores the same reference.
  if (!dates.includes(date)) queriedWorkerDayDates([...dates, date])
}

export const saveQueriedWorkerDayDates = (dates: readonly string[]): Promise<void> =>
  storageService.setItem(KEY, dates)

export async function restoreQueriedWorkerDayDates(): Promise<readonly string[]> {
  return queriedWorkerDayDates(await storageService.getItem(KEY, []))
}
