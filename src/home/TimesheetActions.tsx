import { useOffline } from '#/foundation/hooks'
import { getDefaultActivity } from '#/timesheets/creation/defaultActivity'
import { isLabour, isOpen } from '#/timesheets/record/entries'
import { useTrackingActions } from '#/dailylog/useTrackingActions'
import { RefusedTimesheetItem } from './RefusedTimesheetItem'
import { RunningTimesheetItem } from './RunningTimesheetItem'
import { StoppedTimesheetItem } from './StoppedTimesheetItem'
import type { WithTimesheet } from './TimesheetSection'
import { TimesheetStatusItem } from './TimesheetStatusItem'

/** What the worker can do with a timesheet: track it while it runs, open it afterwards. */
export function TimesheetActions({ timesheet }: WithTimesheet) {
  const { offline } = useOffline()
  const { loading, startActivity, startBreak, checkOut } = useTrackingActions()
  if (timesheet.statusV2 !== 'STARTED') return <TimesheetStatusItem timesheet={timesheet} />

  const { id: timesheetId, trackingAllocation } = timesheet
  const last = timesheet.activities?.at(-1)
  const activity =
    timesheet.activities?.findLast(isLabour)?.activity ??
    getDefaultActivity({
      projectId: timesheet.site?.project?.id,
      orderId: trackingAllocation?.order?.orderId,
    }) ??
    null
  const actions = {
    activity,
    isCheckOutDisabled: loading && !offline,
    onWork: () => void startActivity({ timesheetId, activity }),
    onCheckOut: () => void checkOut({ timesheetId, allocationId: trackingAllocation?.id }),
  }
  return (
    <>
      <RefusedTimesheetItem timesheetId={timesheetId} />
      {last && isOpen(last) ? (
        <RunningTimesheetItem
          {...actions}
          running={last}
          timesheet={timesheet}
          onBreak={() => void startBreak(timesheetId)}
          onActivity={(chosen) => void startActivity({ timesheetId, activity: chosen })}
        />
      ) : (
        <StoppedTimesheetItem {...actions} />
      )}
    </>
  )
}
