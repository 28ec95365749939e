import { ChargeableItemCard } from '#/chargeable-items/ChargeableItemCard'
import { ChargeableItemSheet } from '#/chargeable-items/ChargeableItemSheet'
import type { ChargeableItemFormValues } from '#/chargeable-items/chargeableItemValues'
import { uploadCapturedDocketImage } from '#/data/files/pictureUploads'
import { useToast } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { RecordsSection } from '../parts/RecordsSection'
import type { SectionProps } from '../parts/SectionProps'
import { useSaveSiteDiary } from '../useSaveSiteDiary'
import {
  type DiaryItem,
  itemEdit,
  type ItemFields,
  itemToAdd,
  pathOf,
  toFields,
  toItemValues,
} from './diaryItems'

const text = (name: string) => t(`siteDiary.materialTransactions.${name}`)

/** What was used on the day: materials at their rates, with their dockets. */
export function ChargeableItemsSection({ siteDiaryIdentifier, siteDiary }: SectionProps) {
  const toast = useToast()
  const { saveSiteDiary, removeRecord, beginAnew } = useSaveSiteDiary(siteDiaryIdentifier)
  const items = siteDiary.materialTransactions
  if (!items) return null

  const save = async (item: DiaryItem | undefined, values: ChargeableItemFormValues): Promise<boolean> => {
    let isStored = true
    const { filepath: newPath } = await uploadCapturedDocketImage({
      data: values.capturedDocket,
      onError() {
        isStored = false
        toast.error(t('siteDiary.uploadImage.error'))
      },
    })
    if (!isStored) return false
    const own = toFields(values, newPath ?? pathOf(item))
    const kind = item ? 'update' : 'add'
    return saveSiteDiary<ItemFields>(
      item ? itemEdit(item, own) : { input: { addMaterialTransactions: [itemToAdd(own)] } },
      { successText: text(`${kind}.success`), errorText: text(`${kind}.error`) },
    )
  }
  const remove = async (item: DiaryItem): Promise<boolean> => {
    const texts = { successText: text('delete.success'), errorText: text('delete.error') }
    const { success, isChanged } = await removeRecord('materialTransactions', item, texts)
    return !!(success || isChanged)
  }

  return (
    <RecordsSection
      title={text('accordionTitle')}
      addText={t('siteDiary.addMaterialTransaction')}
      records={items}
      onOpen={beginAnew}
      renderRecord={(item, open) => (
        <ChargeableItemCard
          key={item.id}
          name={item.material?.name ?? null}
          quantity={item.quantity ?? 0}
          rate={item.rate}
          activity={item.activity?.name}
          asset={item.asset?.name}
          onClick={open}
        />
      )}
      renderSheet={({ record, ...sheet }) => (
        <ChargeableItemSheet
          {...sheet}
          item={record && toItemValues(record)}
          defaultDate={siteDiary.date}
          projectId={siteDiary.order?.project?.id}
          hideAdditionalQuestions
          onSave={(values) => save(record, values)}
          onDelete={record && (() => remove(record))}
        />
      )}
    />
  )
}
