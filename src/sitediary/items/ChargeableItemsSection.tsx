import { useState } from 'react'
import { ChargeableItemCard } from '#/chargeable-items/ChargeableItemCard'
import { ChargeableItemSheet } from '#/chargeable-items/ChargeableItemSheet'
import type { ChargeableItemFormValues } from '#/chargeable-items/chargeableItemValues'
import { uploadCapturedDocketImage } from '#/data/pictureUploads'
import { useToast } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { AddSectionButton } from '../parts/AddSectionButton'
import { SectionAccordion } from '../parts/SectionAccordion'
import type { SectionProps } from '../parts/SectionProps'
import { useSaveSiteDiary } from '../useSaveSiteDiary'
import { itemToAdd, itemToUpdate, toItemValues, type DiaryItem } from './diaryItems'

const text = (name: string) => t(`siteDiary.materialTransactions.${name}`)

/** What was used on the day: materials at their rates, with their dockets. */
export function ChargeableItemsSection({ siteDiaryIdentifier, siteDiary }: SectionProps) {
  const toast = useToast()
  const { saveSiteDiary, beginAnew } = useSaveSiteDiary(siteDiaryIdentifier)
  const [isOpen, setOpen] = useState(false)
  const [item, setItem] = useState<DiaryItem>()
  const items = siteDiary.materialTransactions
  if (!items) return null
  const open = (next?: DiaryItem) => {
    beginAnew()
    setItem(next)
    setOpen(true)
  }

  const save = async (values: ChargeableItemFormValues): Promise<boolean> => {
    let isStored = true
    const { filepath: docketPath } = await uploadCapturedDocketImage({
      data: values.capturedDocket,
      onError() {
        isStored = false
        toast.error(t('siteDiary.uploadImage.error'))
      },
    })
    if (!isStored) return false
    // Another supervisor may have deleted it meanwhile: then it is written anew.
    const isChange = items.some(({ id }) => id === item?.id)
    const kind = isChange ? 'update' : 'add'
    return saveSiteDiary({
      begunWith: isChange ? item : null,
      input:
        item && isChange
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
    <>
      {items.length === 0 ? (
        <AddSectionButton text={t('siteDiary.addMaterialTransaction')} onClick={() => open()} />
      ) : (
        <SectionAccordion title={text('accordionTitle')} action={{ text: t('Add'), onClick: () => open() }}>
          {items.map((each) => (
            <ChargeableItemCard
              key={each.id}
              name={each.material?.name ?? null}
              quantity={each.quantity ?? 0}
              rate={each.rate}
              activity={each.activity?.name}
              asset={each.asset?.name}
              onClick={() => open(each)}
            />
          ))}
        </SectionAccordion>
      )}
      <ChargeableItemSheet
        isOpen={isOpen}
        onClose={() => setOpen(false)}
        item={item && toItemValues(item)}
        defaultDate={siteDiary.date}
        projectId={siteDiary.order?.project?.id}
        hideAdditionalQuestions
        onSave={save}
        onDelete={item && (() => remove(item))}
      />
    </>
  )
}
