import { useState } from 'react'
import { LegacyChargeableItemForm } from '#/chargeable-items/LegacyChargeableItemForm'
import type { LegacyChargeableItemValues } from '#/chargeable-items/legacyChargeableItemValues'
import { MissingRecord } from '#/components/classic/MissingRecord'
import { t } from '#/foundation/texts/translator'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { SiteDiaryStore } from '../models/SiteDiaryStore'
import { SiteDiaryLoader } from '../parts/SiteDiaryLoader'
import { materialTransactionFromForm, materialTransactionToForm } from './diaryMaterial'

export const EditSiteDiaryChargeableItem = ({
  match: { params },
}: RouteProps<'/siteDiary/:id/chargeableItem/:chargeableItemId'>) => (
  <SiteDiaryLoader siteDiaryId={params.id}>
    <KnownItem id={params.chargeableItemId} />
  </SiteDiaryLoader>
)

function KnownItem({ id }: { id: string }) {
  const { selectedOrderStore, dateText } = SiteDiaryStore
  const [item] = useState(() => selectedOrderStore?.materialTransactions.find((one) => one.id === id))
  if (!item) return <MissingRecord title="Edit" icon="warning" reason={t('siteDiary.entryNotFound')} />
  const change = async (values: LegacyChargeableItemValues) => {
    selectedOrderStore?.updateMaterialTransaction({ ...item, ...materialTransactionFromForm(values) })
    RouteStore.popModal()
  }
  return (
    <LegacyChargeableItemForm
      title={t('Edit')}
      projectId={SiteDiaryStore.siteDiarySummary.project?.id}
      item={materialTransactionToForm(item, dateText)}
      onSubmit={change}
      onClose={RouteStore.popModal}
    />
  )
}
