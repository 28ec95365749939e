/*
 * Works out from an allocation's status, times and timesheet which buttons to offer. Check-out
 * comes first and stands alone; otherwise a confirmed allocation gets its timesheet actions and
 * any other gets its answers. Both lists may hold `false` for an action that does not apply, which
 * rendering skips. Taps on the listed actions all run through the same `oneAtATime`.
 */
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { GlobalButton, type GlobalButtonProps } from '#/components/classic/GlobalButton'
import type { AllocationAnswer } from '#/data/queryapi/offline/allocations'
import { AllocationStatusId, type LegacyAllocation } from '#/data/queryapi/records'
import { t } from '#/foundation/texts/translator'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { RouteStore } from '#/state/navigation/RouteStore'
import { cancelAllocationReminder } from '#/state/reminders/allocationReminders'
import { PlatformSettingKey } from '#/state/settings/platformSettings'
import { AppStore } from '#/state/stores/AppStore'
import { isAtWork } from '../isAtWork'
import { afterRequiredForms } from './afterRequiredForms'
import { canCheckInToday, isFutureAllocation } from './allocationDay'
import { currentAllocation } from './currentAllocation'
import { CheckOutButton } from './CheckOutButton'
import { openAllocationStatusDialog } from './openAllocationStatusDialog'
import { openCheckInDialog } from './openCheckInDialog'
import { useOneAtATime } from '#/foundation/hooks'

export interface AllocationActionButtonsProps {
  allocation: LegacyAllocation | null | undefined
  /** After the worker has answered the allocation or checked in. */
  onAllocationChange?: () => void
  /** A supervisor looks at the allocation of one of the crew. */
  isCrewAllocation?: boolean
}

type Action = Pick<GlobalButtonProps, 'icon' | 'variant' | 'isDisabled'> & {
  /** A translation key. */
  label: string
  onTap: () => Promise<unknown>
}

/** What can be done with an allocation as it stands. */
export const AllocationActionButtons = observer(function AllocationActionButtons({
  allocation: given,
  onAllocationChange,
  isCrewAllocation = false,
}: AllocationActionButtonsProps) {
  const oneAtATime = useOneAtATime()
  const allocation = given && currentAllocation(given)
  const id = allocation?.id
  const isConfirmed = allocation?.status.name === 'confirmed'
  // Stands before the early returns because hooks must run in the same order on each render. It
  // depends on the id and the status alone, so a new object for the same allocation does not
  // cancel the reminder again.
  useEffect(() => {
    if (id && !isConfirmed) void cancelAllocationReminder(id, 'checkIn')
  }, [id, isConfirmed])

  if (!allocation) return null
  // A supervisor gets no check-out for one of the crew; that case goes on to `timesheetActions`,
  // which offers nothing while there is no timesheet.
  if (canCheckOut(allocation) && !isCrewAllocation) return <CheckOutButton allocation={allocation} />

  // A dialog that ends without a truthy result stops here, so neither the callback nor the
  // tracking runs. `label` is the name to track, not a text to show.
  const answer = async (status: AllocationAnswer, label: string) => {
    if (!(await openAllocationStatusDialog(allocation, status))) return
    onAllocationChange?.()
    if (isCrewAllocation) LegacyAnalytics.track('Crew Allocation', 'Details', label)
  }
  // Decline is offered only while pending, but Confirm for each status other than confirmed, so a
  // declined allocation can still be confirmed.
  const actions = isConfirmed
    ? timesheetActions(allocation, isCrewAllocation, onAllocationChange)
    : [
        allocation.status.name === 'pending' && {
          label: 'Decline',
          variant: 'ghost' as const,
          onTap: () => answer(AllocationStatusId.declined, 'Allocation Denied'),
        },
        { label: 'Confirm', onTap: () => answer(AllocationStatusId.confirmed, 'Allocation Confirmed') },
      ]
  return actions.map(
    (action) =>
      action && (
        <GlobalButton
          key={action.label}
          buttonText={t(action.label)}
          icon={action.icon}
          variant={action.variant}
          isDisabled={action.isDisabled}
          onClick={() => void oneAtATime(action.onTap)}
        />
      ),
  )
})

/**
 * Stricter than `isAtWork`: once a timesheet exists, the worker sees that instead of the
 * check-out.
 */
const canCheckOut = (allocation: LegacyAllocation) =>
  allocation.status.name === 'confirmed' && !allocation.timesheet && isAtWork(allocation)

/**
 * The order of the cases decides. An existing timesheet wins over all else, then crew allocations
 * end with no buttons, then check-in is offered, and adding a timesheet is what remains. A worker
 * who has checked in and out without a timesheet gets past the check-in case, since
 * `check_in_time` is set, and is offered to add one.
 */
function timesheetActions(
  allocation: LegacyAllocation,
  isCrewAllocation: boolean,
  onAllocationChange?: () => void,
): (Action | false)[] {
  const { id, timesheet, check_in_time, order_task } = allocation
  // Holds for supervisors on their own allocation, not while they look at that of a crew member.
  const leadsCrew = !!order_task?.task?.is_supervisor && !isCrewAllocation
  const crewTimesheet: Action = {
    label: 'CrewTimesheet',
    icon: 'add',
    onTap: () =>
      afterRequiredForms('timesheet', allocation, () =>
        RouteStore.push('/allocation/:id/timesheetcrew', { id }),
      ),
  }
  if (timesheet) {
    // `as const` keeps the two possible paths as literal types, which a plain string would lose
    // for the typed route.
    const details = `/timesheets/${isCrewAllocation ? 'supervisor' : 'mytimesheets'}/:id/details` as const
    const view = async () => RouteStore.push(details, { id: timesheet.id })
    return [leadsCrew && crewTimesheet, { label: 'ViewTimesheet', variant: 'ghost', onTap: view }]
  }
  if (isCrewAllocation) return []
  // Check-in is then the only button; adding a timesheet waits until the worker has checked in or
  // the day no longer allows it.
  if (canCheckInToday(allocation) && !check_in_time)
    return [
      {
        label: 'allocations.checkin',
        icon: 'check_in',
        onTap: () => openCheckInDialog(allocation, onAllocationChange),
      },
    ]
  // A future allocation shows its buttons disabled instead of leaving them out.
  const isDisabled = isFutureAllocation(allocation)
  // The setting hides the worker's own button alone; a supervisor keeps the crew timesheet.
  const isHidden = AppStore.settingIsTrue(PlatformSettingKey.hideAddTimesheetButtonConfirmedAllocation)
  return [
    leadsCrew && { ...crewTimesheet, isDisabled },
    !isHidden && { label: 'Timesheet', icon: 'add', isDisabled, onTap: () => addTimesheet(allocation) },
  ]
}

/**
 * The opening is tracked inside the callback, so it counts only when `afterRequiredForms` lets the
 * timesheet open.
 */
const addTimesheet = (allocation: LegacyAllocation) =>
  afterRequiredForms('timesheet', allocation, () => {
    LegacyAnalytics.track('Allocations', 'Add Timesheet', 'Opened')
    RouteStore.pushModal('/allocation/:id/addtimesheet', { id: allocation.id })
  })
