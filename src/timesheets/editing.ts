import { makeVar } from '@apollo/client'
import { onSessionEnd } from '#/util/sessionEnd'
import type { TimesheetFragment } from '#/data/dashboard/documents'

/** The worker is in the timesheet screens: what fails there is shown there. */
export const timesheetFlowActive = makeVar(false)

/** The timesheet as its editor found it. It holds one record: whoever reads it checks its `id` first. */
export const timesheetFragmentSnapshot = makeVar<TimesheetFragment | null>(null)
onSessionEnd(() => void timesheetFragmentSnapshot(null))
