import { LabelledIcon } from '#/components/classic/LabelledIcon'
import { t } from '#/foundation/texts/translator'
import { SiteDiaryEditState } from '../models/SiteDiaryEditState'
import type { TimeBlock } from '../models/TimeBlock'

type Authors = Pick<NonNullable<TimeBlock['timesheet']>, 'createdBy' | 'modifiedBy'>

/** Whose hours these are. */
export function TimesheetAuthorLabel({ createdBy, modifiedBy }: Authors) {
  const text =
    createdBy.id === modifiedBy.id
      ? t('siteDiary.submittedBy', createdBy.name)
      : t('siteDiary.modifiedBy', modifiedBy.name)
  return (
    <LabelledIcon
      name="timer"
      color="hint"
      size="small"
      text={SiteDiaryEditState.isEditingSiteDiary ? `${text} (supervisor)` : text}
    />
  )
}
