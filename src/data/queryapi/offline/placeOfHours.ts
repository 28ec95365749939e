import { OfflineStore } from '#/offline/OfflineStore'
import { isoDatePart } from '#/util/dates'
import { isMe } from '#/state/isMe'
import { tryReading, type Reading } from '../../reading'
import { getTeamAllocation } from '../reads'
import { ask } from '../writes/findArrived'
import type { TimesheetPayload } from '../writes/payloads'
import { getOfflineList } from './lists/updateOfflineList'

/** A worker's place on a shift, as the server has it now. */
interface Place {
  id: number
  status: { name: string }
  order: { id: number }
  order_task: { id: number }
  check_in_time: string | null
  check_out_time: string | null
  timesheet: { id: number } | null
}
const placeFields =
  'id status { name } order { id } order_task { id } check_in_time check_out_time timesheet { id }'

/**
 * Where hours belong that were refused with their shift: the worker may have been taken off it and put on again, and it may
 * lie on another day by now. Nowhere: they go out without a shift.
 */
export async function findPlace({
  allocation,
  user,
}: Pick<TimesheetPayload, 'allocation' | 'user'>): Promise<
  Reading<(Pick<Place, 'id'> & Partial<Place>) | undefined>
> {
  const asTold = allocation ? { id: Number(allocation.id) } : undefined
  if (!asTold || OfflineStore.isOffline) return { success: true, data: asTold }
  if (!isMe(user)) {
    // Only the worker goes home: of the crew's shifts no more is asked than who has written it down.
    const there = await tryReading(getTeamAllocation.anew(asTold.id))
    return there.success ? { ...there, data: { ...asTold, timesheet: there.data?.timesheet ?? null } } : there
  }
  const shift = (await getOfflineList('allocations'))?.find(({ id }) => id === asTold.id)
  if (!shift) return { success: true, data: asTold }
  const day = isoDatePart(shift.date)
  const reading = await tryReading(
    ask<Place>('Allocations', placeFields, { range: { start_datetime: { from: day, to: day } } }),
  )
  if (!reading.success) return reading
  const places = reading.data.filter(
    ({ order, order_task, status }) =>
      order.id === shift.order.id && order_task.id === shift.order_task.id && status.name !== 'declined',
  )
  return { success: true, data: places.find(({ id }) => id === shift.id) ?? places[0] }
}
