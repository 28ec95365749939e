import { LabelledIcon } from '#/components/classic/LabelledIcon'
import { t } from '#/foundation/texts/translator'
import { FeatureFlags } from '#/state/flags/featureFlags'
import { SiteDiaryEditState } from '../models/SiteDiaryEditState'
import type { TimeBlock } from '../models/TimeBlock'

/** Whose hours these are, where a new diary takes over what workers have handed in. */
export function TimesheetAuthorLabel({ timesheet }: Pick<TimeBlock, 'timesheet'>) {
  const isShown =
    FeatureFlags.siteDiaryAllowWorkerTimesheets.isEnabled() && !SiteDiaryEditState.isEditingSiteDiary
  if (!isShown || !timesheet) return null
  const { createdBy, modifiedBy } = timesheet
  const text =
    createdBy.id === modifiedBy.id
      ? t('siteDiary.submittedBy', createdBy.name)
      : t('siteDiary.modifiedBy', modifiedBy.name)
  return <LabelledIcon name="timer" color="hint" size="small" text={text} />
}
