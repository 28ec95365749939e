import type { ChargeableItemFormValues } from '#/chargeable-items/chargeableItemValues'
import { itemLabels } from '#/chargeable-items/itemLabels'
import type {
  AddMaterialTransactionInput,
  SiteDiarySectionsFragment,
  UpdateMaterialTransactionInput,
} from '#/data/dashboard/documents'
import { describeBy } from '#/state/edits'
import type { RecordEdit } from '../sectionChange'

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

/** An item as two people compare it. Its docket is one thing: nobody wants the number of one on the photo of another. */
export function toFields(values: ChargeableItemFormValues, docketPath: string | null | undefined) {
  const { material, quantity, rate, asset, supplier, activity, comments } = values
  return {
    material,
    quantity,
    rate: rate ?? 0,
    asset: asset ?? null,
    supplier: supplier ?? null,
    activity: activity ?? null,
    comments,
    docket: values.capturedDocket
      ? { number: values.docketNumber || null, date: values.docketDate || null, path: docketPath }
      : null,
  }
}
export type ItemFields = ReturnType<typeof toFields>

export const pathOf = (item: DiaryItem | undefined) => item?.capturedDockets?.[0]?.filePath
const storedFields = (item: DiaryItem): ItemFields => toFields(toItemValues(item), pathOf(item))

/** How an item is sent. Each linked record by its id. */
const inputs: { [Field in keyof ItemFields]: (value: ItemFields[Field]) => object } = {
  material: ({ id: materialId }) => ({ materialId }),
  quantity: (quantity) => ({ quantity }),
  rate: (rate) => ({ rate }),
  asset: (asset) => ({ assetId: asset?.id ?? null }),
  supplier: (supplier) => ({ supplierId: supplier?.id ?? null }),
  activity: (activity) => ({ activityId: activity?.id ?? null }),
  comments: (comments) => ({ comments }),
  docket: (docket) => ({
    docketFilePath: docket?.path ?? null,
    ...(docket && { docketNumber: docket.number, docketDate: docket.date }),
  }),
}
const toInput = (fields: Partial<ItemFields>) =>
  Object.assign(
    {},
    ...Object.entries(fields).map(([name, value]) => inputs[name as keyof ItemFields](value as never)),
  ) as object

export function itemToAdd({ docket, ...fields }: ItemFields): AddMaterialTransactionInput {
  return toInput(docket ? { ...fields, docket } : fields) as AddMaterialTransactionInput
}

/** Only what is different, but a docket whole: what is left out of it would stay as it was. */
const itemToUpdate = (
  id: string,
  changes: Partial<ItemFields>,
  { docket }: ItemFields,
): UpdateMaterialTransactionInput => ({ id, ...toInput({ ...changes, docket }) })

/** What was changed in an item. A docket that nobody has touched goes out as it is by now. */
export const itemEdit = (item: DiaryItem, own: ItemFields): RecordEdit<ItemFields> => ({
  before: storedFields(item),
  own,
  find({ materialTransactions }) {
    const newest = materialTransactions?.find(({ id }) => id === item.id)
    return newest && storedFields(newest)
  },
  describe: describeBy<ItemFields>(itemLabels),
  toChange: (changes, fields) => ({
    input: { updateMaterialTransactions: [itemToUpdate(item.id, changes, fields)] },
  }),
  writeAnew: async () => ({ input: { addMaterialTransactions: [itemToAdd(own)] } }),
})

/** An item that was sent, in place of one that is there. */
export const itemOver = (id: string, sent: AddMaterialTransactionInput): UpdateMaterialTransactionInput => ({
  docketFilePath: null,
  ...sent,
  id,
})

export function isSameItem(sent: AddMaterialTransactionInput, there: DiaryItem): boolean {
  const { docket, ...fields } = storedFields(there)
  return Object.entries({ ...toInput(fields), docketFilePath: docket?.path }).every(
    ([name, value]) => (value || null) === (sent[name as keyof typeof sent] || null),
  )
}
