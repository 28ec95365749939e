import { LegacyChargeableItemForm } from '#/chargeable-items/LegacyChargeableItemForm'
import type { LegacyChargeableItemValues } from '#/chargeable-items/legacyChargeableItemValues'
import { t } from '#/foundation/texts/translator'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { SiteDiaryStore } from '../models/SiteDiaryStore'
import { SiteDiaryLoader } from '../parts/SiteDiaryLoader'
import { materialTransactionFromForm } from './diaryMaterial'
import { localItemId } from './localItemId'

export const AddSiteDiaryChargeableItem = ({
  match: { params },
}: RouteProps<'/siteDiary/:id/chargeableItem/add'>) => (
  <SiteDiaryLoader siteDiaryId={params.id}>
    <NewItem />
  </SiteDiaryLoader>
)

function NewItem() {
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
    />
  )
}
