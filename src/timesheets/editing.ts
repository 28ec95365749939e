import { sessionVar } from '#/util/sessionVar'
import type { TimesheetFragment } from '#/data/dashboard/documents'

/** The worker is in the timesheet screens: what fails there is shown there. */
export const timesheetFlowActive = sessionVar(false)

/** The timesheet as its editor found it. It holds one record: whoever reads it checks its `id` first. */
export const timesheetFragmentSnapshot = sessionVar<TimesheetFragment | null>(null)
