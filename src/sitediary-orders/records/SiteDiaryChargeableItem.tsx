import { itemLabels } from '#/chargeable-items/itemLabels'
import { LegacyChargeableItemForm } from '#/chargeable-items/LegacyChargeableItemForm'
import type { LegacyChargeableItemValues } from '#/chargeable-items/legacyChargeableItemValues'
import { MissingRecord } from '#/components/classic/MissingRecord'
import { t } from '#/foundation/texts/translator'
import { describeBy } from '#/state/edits'
import { RouteStore } from '#/state/navigation/RouteStore'
import { localItemId } from '../models/diaryRecords'
import { SiteDiaryStore } from '../models/SiteDiaryStore'
import { inDiary, type OfDiary } from '../parts/inDiary'
import { OnTyped, useTyped } from '../parts/useTyped'
import { materialTransactionFromForm, materialTransactionToForm } from './diaryMaterial'

const findItem = (id: string | undefined) =>
  SiteDiaryStore.selectedOrderStore?.materialTransactions.find((one) => one.id === id)

function writeItem(id: string | undefined, values: LegacyChargeableItemValues): void {
  const order = SiteDiaryStore.selectedOrderStore
  const item = materialTransactionFromForm(values)
  if (id) order?.updateMaterialTransaction({ ...findItem(id), ...item, id })
  else order?.addMaterialTransaction({ ...item, id: localItemId() })
}

/** What was used on the order. The route of a new item names none. */
export const SiteDiaryChargeableItem = inDiary(function Item({
  match,
}: OfDiary<{ chargeableItemId?: string }>) {
  const { chargeableItemId: id } = match.params
  const { siteDiarySummary, dateText } = SiteDiaryStore
  const { initial, keep, save } = useTyped<LegacyChargeableItemValues>(`item ${id ?? ''}`, {
    find() {
      const item = findItem(id)
      return item && materialTransactionToForm(item, dateText)
    },
    describe: describeBy(itemLabels),
  })
  if (id && !initial)
    return <MissingRecord title="Edit" icon="warning" reason={t('siteDiary.entryNotFound')} />
  return (
    <LegacyChargeableItemForm
      title={t(id ? 'Edit' : 'AddItem')}
      projectId={siteDiarySummary.project?.id}
      docketDate={dateText}
      {...(id ? { item: initial } : { typed: initial })}
      onSubmit={(item) => save(item, (values) => writeItem(id, values))}
      onClose={RouteStore.popModal}
    >
      <OnTyped onChange={keep} />
    </LegacyChargeableItemForm>
  )
})
