import { useMemo, useState } from 'react'
import { getRecentActivityIds } from '#/data/dashboard/recentActivityIds'
import { getDefaultActivity } from '#/timesheets/creation/defaultActivity'
import { groupAllocationsIntoShifts } from '../../scheduledShifts'
import { allocationsToWrite } from '../../untrackedWorkers'
import type { SiteDiaryData } from '../../useSiteDiary'
import { toBulkShift, type BulkShift, type ShiftEdits } from './bulkShifts'

/**
 * The shifts of a day for which timesheets are written, with what the supervisor has changed so far. That is kept apart
 * from the schedule: a fresh answer of the server brings new workers in and takes nothing away.
 */
export function useBulkShifts(data: SiteDiaryData) {
  const { site, order } = data.siteDiary ?? {}
  const missing = allocationsToWrite(data)
  const schedule = JSON.stringify(missing.map(({ id, shift }) => [id, shift?.startAt, shift?.endAt]))
  const [scheduled, setScheduled] = useState<{ schedule: string; shifts: BulkShift[] }>()
  if (data.siteDiary && scheduled?.schedule !== schedule) {
    const [recentActivityId] = getRecentActivityIds()
    const activity = getDefaultActivity({
      recentActivityId,
      projectId: site?.project?.id,
      orderId: order?.orderId,
    })
    const shifts = groupAllocationsIntoShifts(activity ?? null, missing).map(toBulkShift)
    setScheduled({ schedule, shifts })
  }

  const [edits, setEdits] = useState<Readonly<Record<string, ShiftEdits>>>({})
  const [removedIds, setRemovedIds] = useState<readonly string[]>([])
  const shifts = useMemo(
    () => (scheduled?.shifts ?? []).map((shift) => ({ ...shift, ...edits[shift.key] })),
    [scheduled, edits],
  )
  const isRemoved = ({ id }: { id: string }) => removedIds.includes(id)
  return {
    /** Without the workers who were taken out. */
    shifts: shifts.map((shift) => ({
      ...shift,
      allocations: shift.allocations.filter((allocation) => !isRemoved(allocation)),
    })),
    /** Of a shift: who was taken out, and can come back. */
    removedFrom: (key: string) =>
      shifts.find((shift) => shift.key === key)?.allocations.filter(isRemoved) ?? [],
    edit: (key: string, change: ShiftEdits) =>
      setEdits((before) => ({ ...before, [key]: { ...before[key], ...change } })),
    remove: (allocationId: string) => setRemovedIds((before) => [...before, allocationId]),
    bringBack: (allocationId: string) =>
      setRemovedIds((before) => before.filter((id) => id !== allocationId)),
  }
}
