import { sessionVar } from '#/util/sessionVar'
import type { TimesheetFragment } from '#/data/dashboard/documents'

/**
 * The timesheet as its editor found it. It holds one record: whoever reads it checks its `id` first. While the editor is
 * open, `protectRecord` of the dashboard's cache keeps fresh answers from what is typed.
 */
export const timesheetFragmentSnapshot = sessionVar<TimesheetFragment | null>(null)
