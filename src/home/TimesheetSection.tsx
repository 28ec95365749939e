import { formatEndTime, formatIsoTime } from '#/util/dates'
import { AllocationCard } from '#/components/kit/AllocationCard'
import { isTimesheetInProgress } from '#/timesheets/record/entries'
import type { MyDayTimesheetFragment } from '#/data/dashboard/documents'
import { AllocationFormsList } from './forms/AllocationFormsList'
import { openAllocation } from './AllocationSection'
import { OrderMessagesItem } from './OrderMessagesItem'
import { cardPlace } from '#/allocations/locationSource'
import { TimesheetActions } from './TimesheetActions'

export interface WithTimesheet {
  timesheet: MyDayTimesheetFragment
}

/** The worker's own timesheet, of a shift or without one. */
export function TimesheetSection({ timesheet }: WithTimesheet) {
  const { trackingAllocation: allocation, site, startAt, endAt } = timesheet
  return (
    <AllocationCard
      {...cardPlace(allocation?.order, allocation?.site?.project)}
      clientName={site?.client?.name}
      projectName={site?.project?.name}
      orderDbId={allocation?.order?.orderId}
      orderName={allocation?.order?.name}
      startAt={startAt && formatIsoTime(startAt)}
      endAt={startAt && endAt && formatEndTime(startAt, endAt)}
      // Somebody who has checked out within the minute is at it no more.
      isInProgress={isTimesheetInProgress(timesheet)}
      roleName={timesheet.workerRole?.name}
      asset={timesheet.asset?.name}
      isLoose={!allocation}
      onCardClick={allocation ? () => openAllocation(allocation.id, 'Worker') : undefined}
    >
      <TimesheetActions timesheet={timesheet} />
      {allocation && <AllocationFormsList allocation={allocation} />}
      <OrderMessagesItem orderDbId={allocation?.order?.orderId} orderName={allocation?.order?.name} />
    </AllocationCard>
  )
}
