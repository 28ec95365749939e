import { useEffect, useState } from 'react'
import { LegacyChargeableItemForm } from '#/chargeable-items/LegacyChargeableItemForm'
import { newLegacyItem, type LegacyChargeableItemValues } from '#/chargeable-items/legacyChargeableItemValues'
import { FormPage } from '#/components/classic/FormPage'
import { SkeletonText } from '#/components/classic/SkeletonText'
import { useScrollTopOnKeyboard } from '#/device/useKeyboard'
import { getAdditionalQuestions } from '#/forms/additional/questionsSetting'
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
  useScrollTopOnKeyboard()
  const [initialValues, setInitialValues] = useState<LegacyChargeableItemValues>()
  useEffect(() => {
    const begin = (questions: Parameters<typeof newLegacyItem>[0]) =>
      setInitialValues({ ...newLegacyItem(questions), docketDate: SiteDiaryStore.dateText })
    void getAdditionalQuestions('chargeableItem').then(begin)
  }, [])
  const page = { title: t('AddItem'), onClose: RouteStore.popModal }
  if (!initialValues)
    return (
      <FormPage {...page}>
        <SkeletonText />
        <SkeletonText />
      </FormPage>
    )
  const add = async (values: LegacyChargeableItemValues) => {
    SiteDiaryStore.selectedOrderStore?.addMaterialTransaction({
      ...materialTransactionFromForm(values),
      id: localItemId(),
    })
    RouteStore.popModal()
  }
  return (
    <LegacyChargeableItemForm
      {...page}
      projectId={SiteDiaryStore.siteDiarySummary.project?.id}
      initialValues={initialValues}
      onSubmit={add}
    />
  )
}
