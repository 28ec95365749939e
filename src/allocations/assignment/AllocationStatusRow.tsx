/*
 * Draws one row with the status of a shift as a coloured chip, its text and class both looked up
 * by the status name.
 */
import { IonChip, IonItem, IonLabel } from '@ionic/react'
import type { AllocationStatusName } from '#/data/dashboard/documents'
import { t } from '#/foundation/texts/translator'
import { allocationStatusClassNames, allocationStatusLabels } from '../allocationStatus'

interface AllocationStatusRowProps {
  status: string | null | undefined
  showLines?: boolean
}

export function AllocationStatusRow({ status, showLines = false }: AllocationStatusRowProps) {
  const name = status as AllocationStatusName
  // The cast above checks nothing, so a status without a label gives undefined here and leaves the
  // chip empty.
  const label = allocationStatusLabels[name]
  return (
    <IonItem
      className={showLines ? 'card-list-item' : 'card-list-item card-list-item-border'}
      lines={showLines ? 'inset' : 'none'}
    >
      <IonLabel>{t('Status')}</IonLabel>
      <IonChip slot="end" className={allocationStatusClassNames[name]}>
        {label && t(label)}
      </IonChip>
    </IonItem>
  )
}
