import { DateTime } from 'luxon'
import { useLayoutEffect } from 'react'
import { isCheckInStillOpen } from '#/allocations/checkInWindow'
import { getRunningWork } from '#/data/dashboard/documents'
import { useKnownAnswer } from '#/data/dashboard/useCachedQuery'
import { isTimesheetInProgress } from '#/timesheets/record/entries'
import { sessionVar } from '#/util/sessionVar'

/** The day on which My Day has opened by itself; any other is the worker's choice. */
const openedOn = sessionVar<DateTime | null>(null)

/**
 * After midnight a night shift still belongs to the day on which it began: My Day opens there while its clock runs. One
 * whose check-out was forgotten does not count.
 */
export function useRunningNight(date: DateTime, select: (date: DateTime) => void): void {
  const yesterday = DateTime.now().minus({ days: 1 }).toISODate()
  const data = useKnownAnswer(getRunningWork, { date: yesterday })
  const isRunning = !!data?.workerDay?.timesheets?.some((timesheet) => {
    const endAt = timesheet.trackingAllocation?.shift?.endAt
    return isTimesheetInProgress(timesheet) && !!endAt && isCheckInStillOpen(endAt)
  })
  useLayoutEffect(() => {
    if (!openedOn()) openedOn(date)
    if (!isRunning || openedOn() !== date || date.toISODate() === yesterday) return
    const night = DateTime.fromISO(yesterday)
    openedOn(night)
    select(night)
  }, [isRunning, date, yesterday, select])
}
