import type { TimesheetStatusV2 } from '#/data/dashboard/documents'

/** The chip of each status. */
export const timesheetStatusClassNames: Record<TimesheetStatusV2, string> = {
  APPROVED: 'timesheet-status-approved',
  SUBMITTED: 'timesheet-status-submitted',
  PENDING_SUBMISSION: 'timesheet-status-pending-submission',
  STARTED: 'timesheet-status-started',
}

/** Translation keys. */
export const timesheetStatusLabels: Record<TimesheetStatusV2, string> = {
  APPROVED: 'timesheet.status.approved',
  SUBMITTED: 'timesheet.status.submitted',
  PENDING_SUBMISSION: 'timesheet.status.pendingSubmission',
  STARTED: 'timesheet.status.started',
}
