import type { ChargeableItemFormValues } from '#/chargeable-items/chargeableItemValues'
import type {
  AddMaterialTransactionInput,
  SiteDiarySectionsFragment,
  UpdateMaterialTransactionInput,
} from '#/data/dashboard/documents'

export type DiaryItem = NonNullable<SiteDiarySectionsFragment['materialTransactions']>[number]

/** What the form starts from. */
export function toItemValues(item: DiaryItem): ChargeableItemFormValues {
  const { capturedDockets, material, ...values } = item
  const docket = capturedDockets?.[0]
  return {
    ...values,
    material: material ?? { id: '', name: '', rate: null },
    quantity: item.quantity ?? 0,
    comments: item.comments ?? '',
    capturedDocket: docket ?? null,
    docketNumber: docket?.number,
    docketDate: docket?.date,
    form: null,
  }
}

const withoutDocket = (values: ChargeableItemFormValues) => ({
  materialId: values.material.id,
  quantity: values.quantity,
  rate: values.rate ?? 0,
  assetId: values.asset?.id ?? null,
  supplierId: values.supplier?.id ?? null,
  activityId: values.activity?.id ?? null,
  comments: values.comments,
})

/** `docketPath`: where the photo of a new docket is stored. `item`: one that is gone, and is written anew. */
export function itemToAdd(
  values: ChargeableItemFormValues,
  docketPath: string | undefined,
  item?: DiaryItem,
): AddMaterialTransactionInput {
  const docketFilePath = docketPath ?? (values.capturedDocket && item?.capturedDockets?.[0]?.filePath)
  const { docketNumber, docketDate } = values
  return { ...withoutDocket(values), ...(docketFilePath && { docketFilePath, docketNumber, docketDate }) }
}

/** Only what is different, but a docket whole: what is left out of it would stay as it was. */
export function itemToUpdate(
  item: DiaryItem,
  values: ChargeableItemFormValues,
  docketPath: string | undefined,
): UpdateMaterialTransactionInput {
  const before = Object.values(withoutDocket(toItemValues(item)))
  const changes = Object.entries(withoutDocket(values)).filter(([, value], i) => value !== before[i])
  const docket = values.capturedDocket
    ? {
        docketFilePath: docketPath ?? item.capturedDockets?.[0]?.filePath,
        docketNumber: values.docketNumber || null,
        docketDate: values.docketDate || null,
      }
    : { docketFilePath: null }
  return { id: item.id, ...Object.fromEntries(changes), ...docket }
}

/** An item that was sent, in place of one that is there. */
export const itemOver = (id: string, sent: AddMaterialTransactionInput): UpdateMaterialTransactionInput => ({
  docketFilePath: null,
  ...sent,
  id,
})

export const isSameItem = (sent: AddMaterialTransactionInput, there: DiaryItem): boolean =>
  Object.entries({
    ...withoutDocket(toItemValues(there)),
    docketFilePath: there.capturedDockets?.[0]?.filePath,
  }).every(([name, value]) => (value || null) === (sent[name as keyof typeof sent] || null))
