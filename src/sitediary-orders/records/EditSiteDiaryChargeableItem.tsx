import { useState } from 'react'
import { LegacyChargeableItemForm } from '#/chargeable-items/LegacyChargeableItemForm'
import type { LegacyChargeableItemValues } from '#/chargeable-items/legacyChargeableItemValues'
import { MissingRecord } from '#/components/classic/MissingRecord'
import { t } from '#/foundation/texts/translator'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { SiteDiaryStore } from '../models/SiteDiaryStore'
import { inDiary } from '../parts/inDiary'
import { OnTyped, useTyped } from '../parts/useTyped'
import { materialTransactionFromForm, materialTransactionToForm } from './diaryMaterial'

export const EditSiteDiaryChargeableItem = inDiary(function KnownItem({
  match,
}: RouteProps<'/siteDiary/:id/chargeableItem/:chargeableItemId'>) {
  const id = match.params.chargeableItemId
  const { selectedOrderStore, dateText } = SiteDiaryStore
  const [item] = useState(() => selectedOrderStore?.materialTransactions.find((one) => one.id === id))
  const [typed, keep] = useTyped<LegacyChargeableItemValues>(`item ${id}`)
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
      typed={typed}
    >
      <OnTyped onChange={keep} />
    </LegacyChargeableItemForm>
  )
})
