import { useMemo } from 'react'
import { getDefaultActivity as getDefaultActivityQuery } from '#/data/dashboard/documents'
import { getRecentActivityIds } from '#/data/dashboard/recentActivityIds'
import { useKnownAnswer } from '#/data/dashboard/useCachedQuery'
import { useKeptState } from '#/state/navigation/useKeptState'
import { getDefaultActivity } from '#/timesheets/creation/defaultActivity'
import { isLabour } from '#/timesheets/record/entries'
import { groupAllocationsIntoShifts } from '../../scheduledShifts'
import { allocationsToWrite } from '../../untrackedWorkers'
import type { SiteDiaryData } from '../../useSiteDiary'
import { workOf } from '../../workOf'
import { isInHours } from '../../writtenHours'
import { keyOf, rangesIn, toBulkShift, type BulkShift, type ShiftEdits } from './bulkShifts'

interface Held {
  /** Whom the shifts were made for. */
  schedule?: string
  scheduled: readonly BulkShift[]
  edits: Readonly<Record<string, ShiftEdits>>
  removedIds: readonly string[]
}

const nothing: Held = { scheduled: [], edits: {}, removedIds: [] }

/** A shift stays as it was proposed, and one in which something was entered stays also without its scheduled workers. */
function takeUp(fresh: readonly BulkShift[], { scheduled, edits }: Held): BulkShift[] {
  const isIn = (shifts: readonly BulkShift[]) => (shift: BulkShift) =>
    shifts.some(({ key }) => key === shift.key)
  const gone = scheduled.filter((shift) => edits[shift.key] && !isIn(fresh)(shift))
  return [
    ...fresh.map((shift) => ({
      ...(scheduled.find(({ key }) => key === shift.key) ?? shift),
      allocations: shift.allocations,
    })),
    ...gone.map((shift) => ({ ...shift, allocations: [] })),
  ].sort((a, b) => (a.key < b.key ? -1 : 1))
}

/**
 * The shifts of a day for which timesheets are written, with what the supervisor has changed so far. That is kept apart
 * from the schedule: a fresh answer of the server brings new workers in and takes nothing away. While they are being
 * saved, and after that, the shifts stay as they are.
 */
export function useSiteDiaryBulkTimesheets(name: string, data: SiteDiaryData, isSaving: boolean) {
  const [held, change] = useKeptState<Held>(`BulkTimesheets ${name}`, nothing)
  const { scheduled, edits, removedIds } = held
  const [recentActivityId] = getRecentActivityIds()
  const work = workOf(data.siteDiary)
  // Draws anew as soon as the device has its activities.
  useKnownAnswer(getDefaultActivityQuery, work)
  const activity = getDefaultActivity({ recentActivityId, ...work }) ?? null
  const missing = allocationsToWrite(data)
  const schedule = JSON.stringify(missing.map(({ id, shift }) => [id, shift?.startAt, shift?.endAt]))
  if (data.siteDiary && !isSaving && held.schedule !== schedule) {
    const fresh = groupAllocationsIntoShifts(activity, missing).map(toBulkShift)
    change({ schedule, scheduled: takeUp(fresh, held) })
  }

  const shifts = useMemo(
    () =>
      scheduled
        .map((shift) => ({ ...shift, ...edits[shift.key] }))
        .map((shift) => ({
          ...shift,
          activities: shift.activities.map((entry) =>
            isLabour(entry) && !entry.activity ? { ...entry, activity } : entry,
          ),
        })),
    [scheduled, edits, activity],
  )
  const written = [...data.linkedTimesheets, ...data.unlinkedTimesheets]
  const isRemoved = ({ id }: { id: string }) => removedIds.includes(id)
  /** By the database: who is or was to work then, or has a timesheet that tells of the same hours. */
  const busyIds = (shift: BulkShift) => [
    ...data.trackingAllocations.flatMap(({ shift: times, worker }) =>
      times && worker && keyOf(times) === shift.key ? worker.workerId : [],
    ),
    ...written
      .filter((one) => isInHours(one, rangesIn(shift)))
      .flatMap(({ worker }) => worker?.workerId ?? []),
  ]
  return {
    /** Without the workers who were taken out, and with nobody twice. */
    shifts: shifts.map((shift) => ({
      ...shift,
      allocations: shift.allocations.filter((allocation) => !isRemoved(allocation)),
      looseWorkers: shift.looseWorkers.filter(({ worker }) => !busyIds(shift).includes(Number(worker.id))),
    })),
    hasChanges: removedIds.length > 0 || Object.keys(edits).length > 0,
    busyIds,
    /** Of a shift: who was taken out, and can come back. */
    removedFrom: (key: string) =>
      shifts.find((shift) => shift.key === key)?.allocations.filter(isRemoved) ?? [],
    edit: (key: string, edit: ShiftEdits) =>
      change({ edits: { ...edits, [key]: { ...edits[key], ...edit } } }),
    remove: (allocationId: string) => change({ removedIds: [...removedIds, allocationId] }),
    bringBack: (allocationId: string) =>
      change({ removedIds: removedIds.filter((id) => id !== allocationId) }),
  }
}
