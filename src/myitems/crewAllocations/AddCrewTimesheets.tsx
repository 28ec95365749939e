import { useEffect, useState } from 'react'
import { RouteStore } from '#/state/navigation/RouteStore'
import { TimesheetForm } from '#/timesheets/legacy/form/TimesheetForm'
import { newTimesheet, type SubmittedTimesheet } from '#/timesheets/legacy/form/timesheetValues'
import { isoDatePart } from '#/util/dates'
import { utcOffsetOf } from '#/util/typedTimes'
import { CrewAllocationStore, type CrewShift } from './CrewAllocationStore'

/** One timesheet for all the shifts that were chosen; it waits among them until they are sent. */
export function AddCrewTimesheets() {
  const [shifts] = useState(() => CrewAllocationStore.selectedAllocations)
  const [first] = shifts
  // After a reload nobody is chosen any more.
  useEffect(() => {
    if (!first) RouteStore.popModal()
  }, [first])
  if (!first) return null

  const prepare = async (timesheet: SubmittedTimesheet) => {
    CrewAllocationStore.addTimesheet(timesheet)
    CrewAllocationStore.setSelectedAllocations([])
    return { success: true }
  }
  return (
    <TimesheetForm
      userIds={shifts.map(({ user }) => user!.id)}
      workers={shifts.map(({ user }) => user!.full_name)}
      isOfManyOrders
      subject={`of the shifts ${shifts.map(({ id }) => id).join()}`}
      orderId={shifts.length === 1 ? first.order.id : undefined}
      begin={() => begin(first, shifts)}
      submit={prepare}
      analytics={['Crew Allocations', 'Add Timesheet']}
    />
  )
}

/** With all that the shifts have in common. */
function begin(first: CrewShift, shifts: readonly CrewShift[]) {
  const isCommon = (read: (shift: CrewShift) => unknown) =>
    shifts.every((shift) => read(shift) === read(first))
  const hasOneTime = isCommon((shift) => shift.start_time) && isCommon((shift) => shift.end_time)
  return newTimesheet(
    {
      date: isoDatePart(first.date),
      project: isCommon(({ order }) => order.project?.id) ? first.order.project : null,
      utcOffset: utcOffsetOf(first.start_datetime),
    },
    hasOneTime ? first : undefined,
  )
}
