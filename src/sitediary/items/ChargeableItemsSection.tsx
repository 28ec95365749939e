import { ChargeableItemCard } from '#/chargeable-items/ChargeableItemCard'
import { ChargeableItemSheet } from '#/chargeable-items/ChargeableItemSheet'
import type { ChargeableItemFormValues } from '#/chargeable-items/chargeableItemValues'
import { uploadCapturedDocketImage } from '#/data/pictureUploads'
import { useToast } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { RecordsSection } from '../parts/RecordsSection'
import type { SectionProps } from '../parts/SectionProps'
import { useSaveSiteDiary } from '../useSaveSiteDiary'
import { itemToAdd, itemToUpdate, toItemValues, type DiaryItem } from './diaryItems'

const text = (name: string) => t(`siteDiary.materialTransactions.${name}`)

/** What was used on the day: materials at their rates, with their dockets. */
export function ChargeableItemsSection({ siteDiaryIdentifier, siteDiary }: SectionProps) {
  const toast = useToast()
  const { saveSiteDiary, beginAnew } = useSaveSiteDiary(siteDiaryIdentifier)
  const items = siteDiary.materialTransactions
  if (!items) return null

  const save = async (
    item: DiaryItem | undefined,
    isGone: boolean,
    values: ChargeableItemFormValues,
  ): Promise<boolean> => {
    let isStored = true
    const { filepath: docketPath } = await uploadCapturedDocketImage({
      data: values.capturedDocket,
      onError() {
        isStored = false
        toast.error(t('siteDiary.uploadImage.error'))
      },
    })
    if (!isStored) return false
    const isChange = item && !isGone
    const kind = isChange ? 'update' : 'add'
    return saveSiteDiary({
      begunWith: isChange ? item : null,
      input: isChange
        ? { updateMaterialTransactions: [itemToUpdate(item, values, docketPath)] }
        : { addMaterialTransactions: [itemToAdd(values, docketPath, item)] },
      successText: text(`${kind}.success`),
      errorText: text(`${kind}.error`),
    })
  }
  const remove = ({ id }: DiaryItem) =>
    saveSiteDiary({
      input: { removeMaterialTransactions: [id] },
      show: ({ materialTransactions }) => ({
        materialTransactions: materialTransactions?.filter((each) => each.id !== id),
      }),
      successText: text('delete.success'),
      errorText: text('delete.error'),
    })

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
      renderSheet={({ record, isGone, ...sheet }) => (
        <ChargeableItemSheet
          {...sheet}
          item={record && toItemValues(record)}
          defaultDate={siteDiary.date}
          projectId={siteDiary.order?.project?.id}
          hideAdditionalQuestions
          onSave={(values) => save(record, isGone, values)}
          onDelete={record && (() => remove(record))}
        />
      )}
    />
  )
}
