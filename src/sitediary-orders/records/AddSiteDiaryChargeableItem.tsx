import { LegacyChargeableItemForm } from '#/chargeable-items/LegacyChargeableItemForm'
import type { LegacyChargeableItemValues } from '#/chargeable-items/legacyChargeableItemValues'
import { t } from '#/foundation/texts/translator'
import { RouteStore } from '#/state/navigation/RouteStore'
import { SiteDiaryStore } from '../models/SiteDiaryStore'
import { inDiary } from '../parts/inDiary'
import { OnTyped, useTyped } from '../parts/useTyped'
import { materialTransactionFromForm } from './diaryMaterial'
import { localItemId } from './localItemId'

export const AddSiteDiaryChargeableItem = inDiary(function NewItem() {
  const [typed, keep] = useTyped<LegacyChargeableItemValues>('item ')
  const add = async (values: LegacyChargeableItemValues) => {
    SiteDiaryStore.selectedOrderStore?.addMaterialTransaction({
      ...materialTransactionFromForm(values),
      id: localItemId(),
    })
    RouteStore.popModal()
  }
  return (
    <LegacyChargeableItemForm
      title={t('AddItem')}
      projectId={SiteDiaryStore.siteDiarySummary.project?.id}
      docketDate={SiteDiaryStore.dateText}
      onSubmit={add}
      onClose={RouteStore.popModal}
      typed={typed}
    >
      <OnTyped onChange={keep} />
    </LegacyChargeableItemForm>
  )
})
