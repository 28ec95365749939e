import { IonActionSheet, IonButton, IonIcon } from '@ionic/react'
import { add } from 'ionicons/icons'
import { useState } from 'react'
import { useHasOpened } from '#/components/kit/useHasOpened'
import { t } from '#/foundation/texts/translator'
import { shiftAnalytics } from '../shifts/shiftAnalytics'
import { stagedRow, type AllocationRow, type Resource } from './AllocationRow'
import { assetKind, workerKind } from './resourceLists'
import { ResourceSheet } from './ResourceSheet'
import type { ShiftToStaff } from './useShift'

interface AddResourceSheetsProps {
  shift: ShiftToStaff
  /** Database ids of those who are not offered. */
  excludedWorkerIds: readonly number[]
  excludedAssetIds: readonly number[]
  /** On the shift without a worker: they can still get one. */
  assetIdsAlone: readonly number[]
  onPicked: (row: AllocationRow) => void
}

type View = 'none' | 'worker' | 'asset' | 'operator'

const text = (name: string) => t(`shiftDetails.allocations.${name}`)

/** The way to more people on a shift, and to assets where its role needs them. */
export function AddResourceSheets({
  shift,
  excludedWorkerIds,
  excludedAssetIds,
  assetIdsAlone,
  onPicked,
}: AddResourceSheetsProps) {
  const [isAsking, setAsking] = useState(false)
  const [view, setView] = useState<View>('none')
  /** What the next worker operates. */
  const [asset, setAsset] = useState<Resource>()
  const hasAsked = useHasOpened(isAsking)
  const needsAssets = shift.workerRole?.requirements === 'ASSETS'

  const close = () => {
    setView('none')
    setAsset(undefined)
  }
  const pick = (resources: Omit<AllocationRow, 'id'>) => {
    close()
    onPicked(stagedRow(resources))
  }
  return (
    <>
      <IonButton
        fill="outline"
        expand="block"
        className="ion-margin"
        onClick={() => (needsAssets ? setAsking(true) : setView('worker'))}
      >
        <IonIcon slot="start" icon={add} />
        {text('addNew')}
      </IonButton>
      {hasAsked && (
        <IonActionSheet
          isOpen={isAsking}
          header={t('Select')}
          buttons={[
            { text: text('actionSheet.addWorker'), handler: () => setView('worker') },
            { text: text('actionSheet.addAsset'), handler: () => setView('asset') },
            { text: text('actionSheet.addOperator'), handler: () => setView('operator') },
            { text: t('Cancel'), role: 'cancel' },
          ]}
          onDidDismiss={() => setAsking(false)}
        />
      )}
      <ResourceSheet
        isOpen={view === 'asset' || view === 'operator'}
        kind={assetKind}
        shift={shift}
        excludedIds={view === 'asset' ? [...excludedAssetIds, ...assetIdsAlone] : excludedAssetIds}
        onPicked={(picked) => (view === 'operator' ? setAsset(picked) : pick({ asset: picked }))}
        onCancel={close}
      />
      <ResourceSheet
        isOpen={view === 'worker' || !!asset}
        kind={workerKind}
        shift={shift}
        excludedIds={excludedWorkerIds}
        onPicked={(worker, place) => {
          shiftAnalytics.addWorker({ id: worker.id, filtered: false, ...place })
          pick({ worker, asset })
        }}
        onCancel={close}
      />
    </>
  )
}
