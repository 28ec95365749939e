import { FeatureFlags } from '#/state/flags/featureFlags'
import { SiteDiaryEditState } from '../models/SiteDiaryEditState'
import type { TimeBlock } from '../models/TimeBlock'
import { TimesheetAuthorLabel } from '../parts/TimesheetAuthorLabel'

/** Of hours that a worker has handed in: only while a new diary takes them over. */
export function AuthorOfTime({ block: { timesheet } }: { block: TimeBlock }) {
  const isShown =
    FeatureFlags.siteDiaryAllowWorkerTimesheets.isEnabled() && !SiteDiaryEditState.isEditingSiteDiary
  return isShown && timesheet ? <TimesheetAuthorLabel {...timesheet} /> : null
}
