import { useEffect } from 'react'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { createTimesheet } from './createTimesheet'
import { TimesheetForm } from './TimesheetForm'
import { newTimesheet } from './timesheetValues'

/** A timesheet without a shift. */
export function AddNewTimesheet() {
  useEffect(() => LegacyAnalytics.track('Timesheet', 'New', 'Opened'), [])
  return <TimesheetForm begin={newTimesheet} submit={createTimesheet} analytics={['Timesheet', 'New']} />
}
