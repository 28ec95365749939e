import { OfflineStore } from '#/offline/OfflineStore'
import { isoDatePart } from '#/util/dates'
import { isMe } from '#/state/isMe'
import { tryReading, type Reading } from '#/data/reading/reading'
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

type Hours = Pick<TimesheetPayload, 'allocation' | 'user' | 'order' | 'submitted_date'>

/** The worker's places on the shifts of a day; a supervisor asks for the crew. */
const askForPlaces = (userId: number, day: string) =>
  isMe({ id: userId })
    ? ask<Place>('Allocations', placeFields, { range: { start_datetime: { from: day, to: day } } })
    : ask<Place>('TeamAllocations', placeFields, { exact: { user_id: userId, day } })

/**
 * Where hours belong that were refused with their shift: the worker may have been taken off it and put on again, and it may
 * lie on another day by now. Nowhere: they go out without a shift.
 */
export async function findPlace({
  allocation,
  user,
  order,
  submitted_date: date,
}: Hours): Promise<Reading<(Pick<Place, 'id'> & Partial<Place>) | undefined>> {
  const asTold = allocation ? { id: Number(allocation.id) } : undefined
  // The device knows the shifts of its user.
  const shift = asTold && (await getOfflineList('allocations'))?.find(({ id }) => id === asTold.id)
  const day = shift?.date ?? date
  if (!asTold || !day || OfflineStore.isOffline) return { success: true, data: asTold }
  const reading = await tryReading(askForPlaces(Number(user.id), isoDatePart(day)))
  if (!reading.success) return reading
  const places = reading.data.filter(({ status }) => status.name !== 'declined')
  const isRenewed = (place: Place) =>
    shift
      ? place.order.id === shift.order.id && place.order_task.id === shift.order_task.id
      : place.order.id === Number(order?.id)
  return { success: true, data: places.find(({ id }) => id === asTold.id) ?? places.find(isRenewed) }
}
