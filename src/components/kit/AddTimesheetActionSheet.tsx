import { IonActionSheet } from '@ionic/react'
import { t } from '#/foundation/texts/translator'
import { useHasOpened } from './useHasOpened'

export interface AddTimesheetActionSheetProps {
  isOpen: boolean
  onAddTimesheet: () => void
  /** Offers to submit what waits for a signature. */
  onSubmitTimesheets?: () => void
  /** However the sheet was closed. */
  onDidDismiss: () => void
}

/** Only asks: what adding does is the host's. */
export function AddTimesheetActionSheet({
  isOpen,
  onAddTimesheet,
  onSubmitTimesheets,
  onDidDismiss,
}: AddTimesheetActionSheetProps) {
  const hasOpened = useHasOpened(isOpen)
  if (!hasOpened) return null
  return (
    <IonActionSheet
      isOpen={isOpen}
      header={t('Select')}
      buttons={[
        { text: t('timesheet.addTimesheet'), handler: onAddTimesheet },
        ...(onSubmitTimesheets
          ? [{ text: t('dailylog.submitTimesheets'), handler: onSubmitTimesheets }]
          : []),
        { text: t('Cancel'), role: 'cancel' },
      ]}
      onDidDismiss={onDidDismiss}
    />
  )
}
