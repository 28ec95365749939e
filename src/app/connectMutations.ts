import { allocationMutations } from '#/allocations/answerMutations'
import { registerMutationServices } from '#/data/dashboard/mutationServices'
import { rememberServerVersions } from '#/data/dashboard/cache/serverVersions'
import { toServerVersion } from '#/timesheets/merging/mergeTimesheets'
import { timesheetMutations } from '#/timesheets/sending/mutations'

/** Tells the data layer of all changes that can be made without a connection; once, before the app starts. */
export function connectMutations(): void {
  registerMutationServices({ ...timesheetMutations, ...allocationMutations })
  rememberServerVersions('Timesheet', toServerVersion)
}
