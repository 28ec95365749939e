import { useEffect, useState } from 'react'
import { FormPage } from '#/components/classic/FormPage'
import { SkeletonText } from '#/components/classic/SkeletonText'
import { createMaterialTransaction } from '#/data/queryapi/writes/materialTransactions'
import { useScrollTopOnKeyboard } from '#/device/useKeyboard'
import { getAdditionalQuestions } from '#/forms/additional/questionsSetting'
import { t } from '#/foundation/texts/translator'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { LegacyChargeableItemForm } from './LegacyChargeableItemForm'
import { fromLegacyItem, newLegacyItem, type LegacyChargeableItemValues } from './legacyChargeableItemValues'
import { saveLegacyItem } from './saveLegacyItem'

const close = () => RouteStore.popModal()

/** Records what was used for an order task. */
export function NewMaterial({
  match: { params },
}: RouteProps<'/material/add/order/:orderId/orderTask/:orderTaskId?'>) {
  useScrollTopOnKeyboard()
  const [initialValues, setInitialValues] = useState<LegacyChargeableItemValues>()
  const [draft] = useState(() => crypto.randomUUID())
  useEffect(
    () =>
      void getAdditionalQuestions('chargeableItem').then((found) => setInitialValues(newLegacyItem(found))),
    [],
  )
  const page = { title: t('ordertask.addchargeableitem'), onClose: close }
  if (!initialValues)
    return (
      <FormPage {...page}>
        <SkeletonText />
        <SkeletonText />
      </FormPage>
    )
  const save = (values: LegacyChargeableItemValues) =>
    saveLegacyItem('add', (onSuccess) =>
      createMaterialTransaction(
        {
          ...fromLegacyItem(values),
          order: { id: Number(params.orderId) },
          order_task: { id: Number(params.orderTaskId) },
        },
        draft,
        onSuccess,
      ),
    )
  return <LegacyChargeableItemForm {...page} initialValues={initialValues} onSubmit={save} />
}
