import { DateTime } from 'luxon'
import { getFutureAllocationList } from '#/data/queryapi/reads/allocations'
import type { Unavailability } from '#/data/queryapi/records'
import { t } from '#/foundation/texts/translator'
import { DialogStore } from '#/state/stores/DialogStore'
import { isoDatePart, makeFormattedDate } from '#/util/dates'
import { weekdays } from '#/util/weekdays'

/** "YYYY-MM-DD", each once; null when nobody can tell. */
type Dates = string[] | null

async function allocationDates(isWanted: (date: string) => boolean): Promise<Dates> {
  const allocations = await getFutureAllocationList()
  return allocations && [...new Set(allocations.map(({ date }) => isoDatePart(date)))].filter(isWanted)
}

/** The coming days on which the worker has a shift, though they would not be available. */
export const weekdaysWithAllocations = (unavailability: Unavailability): Promise<Dates> =>
  allocationDates((date) => unavailability[weekdays[DateTime.fromISO(date).weekday - 1]!])

export const allocationDatesInRange = (start: string, end: string): Promise<Dates> =>
  allocationDates((date) => isoDatePart(start) <= date && date <= isoDatePart(end))

/** From the first moment of the one day to the last of the other, as local times. */
export const toLeaveRange = (start: string, end: string) => ({
  startDatetime: `${isoDatePart(start)}T00:00:00`,
  endDatetime: `${isoDatePart(end)}T23:59:59`,
})

function conflictText(dates: Dates): string {
  if (!dates) return t('allocations.conflictsUnknown')
  const first = makeFormattedDate(dates[0], 'datePicker').as('longStringDate')
  return dates.length > 1
    ? t('allocations.conflictingDates', first, dates.length - 1)
    : t('allocations.conflictingDate', first)
}

/** Goes on at once when no shift is in the way, else when the worker says so. */
export async function showAllocationConflictDialog(
  dates: Dates,
  onConfirm: () => Promise<unknown>,
  onCancel: () => void,
): Promise<void> {
  if (dates?.length === 0) return void (await onConfirm())
  await DialogStore.open({
    title: dates ? 'allocations.youHaveBeenAllocated' : undefined,
    rawBody: `${conflictText(dates)} ${t('message.areYouSureContinue')}`,
    hasCancel: true,
    keepOpen: true,
    onSuccessClick: onConfirm,
    onCancelClick: onCancel,
  })
}
