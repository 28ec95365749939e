/*
 * Shows the workers of a shift as a list and removes one after a second tap. Tapping a row stores
 * it, which opens an action sheet; its destructive button calls that row's own onRemove. The list
 * itself changes only when new rows come in from outside.
 */
import { IonActionSheet, IonItem, IonLabel, IonList } from '@ionic/react'
import { useState } from 'react'
import { EmptyListMessage } from '#/components/kit/EmptyListMessage'
import { InitialsAvatar } from '#/components/kit/InitialsAvatar'
import { SectionHeader } from '#/components/kit/SectionHeader'
import { useToast } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'

export interface BulkWorkerRow {
  /**
   * Serves as the React key, so it has to be unique among the rows.
   */
  key: string
  fullName: string | null
  avatarUrl: string | null
  roleName?: string | null
  /**
   * Supplied by the parent for each row, so the list need not know what kind of worker it is
   * removing.
   */
  onRemove: () => void
}

/** Who gets a timesheet; a tap offers to take them out. */
export function BulkWorkerList({ workers }: { workers: readonly BulkWorkerRow[] }) {
  const toast = useToast()
  // Also the open flag of the action sheet: a row opens it, and undefined, set on dismissal,
  // closes it.
  const [chosen, setChosen] = useState<BulkWorkerRow>()
  return (
    <>
      <SectionHeader text={t('Workers')} />
      <IonList className="card-list">
        {workers.length === 0 && (
          <EmptyListMessage message={t('siteDiary.bulkTimesheets.noWorkersSelected')} />
        )}
        {workers.map((row) => (
          <IonItem key={row.key} button detail={false} onClick={() => setChosen(row)}>
            <div slot="start">
              <InitialsAvatar src={row.avatarUrl} alt={row.fullName ?? ''} />
            </div>
            <IonLabel color="primary">
              {row.fullName}
              <div className="caption">{row.roleName}</div>
            </IonLabel>
          </IonItem>
        ))}
      </IonList>
      <IonActionSheet
        isOpen={!!chosen}
        onDidDismiss={() => setChosen(undefined)}
        header={t('siteDiary.select')}
        buttons={[
          {
            text: t('siteDiary.bulkTimesheets.removeWorker'),
            role: 'destructive',
            // Returns nothing, so Ionic closes the sheet afterwards. The toast follows straight
            // away, as onRemove gives no result to wait for.
            handler() {
              chosen?.onRemove()
              toast.success(t('siteDiary.bulkTimesheets.workerRemoved'))
            },
          },
          { text: t('Cancel'), role: 'cancel' },
        ]}
      />
    </>
  )
}
