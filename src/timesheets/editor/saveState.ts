import { helpCircleOutline } from 'ionicons/icons'
import { openGlobalDialog } from '#/components/kit/openGlobalDialog'
import { t } from '#/foundation/texts/translator'

interface Editing {
  isCheckedIn: boolean
  /** An earlier save could not be sent. */
  hasError: boolean
  hasUpdates: boolean
  hasInvalidActivities: boolean
  hasInvalidAssetTimes: boolean
  isSubmitted: boolean
}

/** Whether the buttons under a timesheet can be pressed. */
export function getTimesheetSaveState(editing: Editing): { canSave: boolean; canSubmit: boolean } {
  const { isCheckedIn, hasError, hasUpdates, hasInvalidActivities, hasInvalidAssetTimes, isSubmitted } =
    editing
  const both = (can: boolean) => ({ canSave: can, canSubmit: can })
  if (hasError) return both(true)
  if (hasInvalidAssetTimes) return both(false)
  // The times of a tracked shift can't be put right here.
  if (hasInvalidActivities) return both(isCheckedIn)
  return { canSave: hasUpdates, canSubmit: hasUpdates || !isSubmitted }
}

/** Asks first: what the client has signed is no longer what will be saved. */
export function confirmSaveSignedTimesheet(onContinue: () => void, clientName: string | null): void {
  const name = clientName ?? ''
  openGlobalDialog({
    header: t('dialog.timesheet.saveSigned.header', name),
    message: t('dialog.timesheet.saveSigned.message', name),
    secondaryMessage: t('dialog.timesheet.saveSigned.secondaryMessage'),
    icon: { icon: helpCircleOutline, color: 'primary' },
    primaryButton: { text: t('Continue'), onClick: onContinue },
    secondaryButton: { text: t('dialog.cancel') },
  })
}
