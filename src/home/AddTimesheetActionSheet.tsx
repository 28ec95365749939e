import { IonActionSheet } from '@ionic/react'
import { t } from '#/foundation/texts/translator'

interface AddTimesheetActionSheetProps {
  isOpen: boolean
  onAddTimesheet: () => void
  /** After the sheet has closed, for whatever reason. */
  onDidDismiss: () => void
}

/** Only asks; what adding does belongs to the host. */
export function AddTimesheetActionSheet({
  isOpen,
  onAddTimesheet,
  onDidDismiss,
}: AddTimesheetActionSheetProps) {
  return (
    <IonActionSheet
      isOpen={isOpen}
      header={t('Select')}
      buttons={[
        { text: t('timesheet.addTimesheet'), handler: onAddTimesheet },
        { text: t('Cancel'), role: 'cancel' },
      ]}
      onDidDismiss={onDidDismiss}
    />
  )
}
