import type { DateTime } from 'luxon'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { onceLoaded } from '#/components/onceLoaded'
import { RouteStore } from '#/state/navigation/RouteStore'
import { addLooseTimesheet } from '#/timesheets/creation/addTimesheet'

const AddTimesheetActionSheet = onceLoaded(
  async () => (await import('#/components/kit/AddTimesheetActionSheet')).AddTimesheetActionSheet,
)

interface AddTimesheetSheetProps {
  /** The day that is shown. */
  date: DateTime
  isOpen: boolean
  onDidDismiss: () => void
}

/** Offers a timesheet without a shift for the day. */
export function AddTimesheetSheet({ date, ...sheet }: AddTimesheetSheetProps) {
  const add = () => {
    LegacyAnalytics.track('My Day', 'Timesheets', 'New Loose Timesheet')
    RouteStore.leaveFor(() => addLooseTimesheet(date))
  }
  return <AddTimesheetActionSheet {...sheet} onAddTimesheet={add} />
}
