import { allocationsOn, orderOfShift } from '../../world/orders'
import { dayOf } from '../../world/times'
import { timesheetOf } from '../../world/timesheets'
import type { Allocation, AllocationStatus } from '../../world'
import type { Asked } from '../asked'
import type { Fields } from '../execute'
import { localTime } from './orders'
import { userOf } from './people'
import { showCoordinates } from './things'

const STATUS_IDS: Record<AllocationStatus, number> = {
  pending: 1,
  confirmed: 2,
  declined: 3,
  invoiced: 4,
  new: 5,
}

export function showAllocation(asked: Asked, allocation: Allocation): Fields {
  const { work } = asked
  const shift = work.shifts.need(allocation.shiftId)
  const order = orderOfShift(work, shift)
  const status = { id: STATUS_IDS[allocation.status], name: allocation.status }
  const timesheet = timesheetOf(work, allocation.id)
  const asset = work.assets.get(allocation.assetId)
  return {
    id: allocation.id,
    date: `${dayOf(shift.startAt)}T00:00:00`,
    start_time: localTime(shift.startAt),
    end_time: localTime(shift.endAt),
    start_datetime: shift.startAt,
    end_datetime: shift.endAt,
    check_in_time: allocation.checkIn?.at ?? null,
    check_out_time: allocation.checkOut?.at ?? null,
    check_in_geolocation: showCoordinates(allocation.checkIn?.coordinates),
    check_out_geolocation: showCoordinates(allocation.checkOut?.coordinates),
    signature: null,
    comments: shift.description,
    modified_time: allocation.checkOut?.at ?? allocation.checkIn?.at ?? shift.startAt,
    status,
    allocation_status: status,
    user: () => userOf(asked, allocation.userId),
    order: () => asked.show.order(order),
    order_task: () => asked.show.orderRole(work.orderRoles.need(shift.orderRoleId)),
    asset: () => asset && asked.show.asset(asset),
    my_assets: () =>
      asset
        ? [
            {
              asset_attachments: [],
              asset: asked.show.asset(asset),
              allocation: () => asked.show.allocation(allocation),
            },
          ]
        : [],
    all_assets: () =>
      allocationsOn(work, order.id, dayOf(shift.startAt)).flatMap((other) => {
        const used = work.assets.get(other.assetId)
        if (!used) return []
        return [
          {
            asset: asked.show.asset(used),
            asset_attachments: [],
            allocation: () => asked.show.allocation(other),
          },
        ]
      }),
    my_form_results: () =>
      work.formResults
        .where(({ allocationId }) => allocationId === allocation.id)
        .map((result) => asked.show.formResult(result)),
    timesheet: () => timesheet && asked.show.timesheet(timesheet),
    my_team: () =>
      allocationsOn(work, order.id, dayOf(shift.startAt))
        .filter(({ userId }) => userId !== null && userId !== allocation.userId)
        .map((other) => asked.show.allocation(other)),
  }
}
