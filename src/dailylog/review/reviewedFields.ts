import type { TimesheetFragment } from '#/data/dashboard/documents'

/** What is shown of each timesheet that is signed together with others. */
export const reviewedFields = (timesheet: TimesheetFragment) => ({
  place: [timesheet.site?.client?.name, timesheet.site?.project?.name].filter(Boolean).join(' | '),
  day: timesheet.startAt ?? timesheet.date,
  startAt: timesheet.startAt,
  endAt: timesheet.endAt,
  payableHours: timesheet.payableHours,
  breakMinutes: timesheet.breakMinutes,
  counts: {
    activityCount: timesheet.activityCount ?? 0,
    breakCount: timesheet.breakCount ?? 0,
    allowanceCount: timesheet.allowances?.length ?? 0,
  },
  isWaiting: timesheet.statusV2 === 'PENDING_SUBMISSION',
})
