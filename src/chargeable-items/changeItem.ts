import { getMaterialTransaction } from '#/data/queryapi/reads'
import type { MaterialTransaction } from '#/data/queryapi/records'
import {
  updateMaterialTransaction,
  type MaterialTransactionFields,
} from '#/data/queryapi/writes/materialTransactions'
import { takeUpNewest, valueText } from '#/state/edits'
import { whileSessionLasts } from '#/state/session'

/**
 * Changes an item over what others have made of it since it was opened. `toFields` gives an item as its form does that
 * leaves it untouched.
 */
export async function changeItem(
  item: MaterialTransaction,
  own: MaterialTransactionFields,
  toFields: (item: MaterialTransaction) => MaterialTransactionFields,
): Promise<boolean> {
  const answer = await whileSessionLasts(async (here) => {
    const newest = await here(getMaterialTransaction(item.id, { isNewest: true, isQuiet: true }))
    const describe = (name: string) => valueText(Reflect.get(newest!, name))
    const fields = newest
      ? await here(takeUpNewest({ before: toFields(item), own, newest: toFields(newest) }, describe))
      : own
    return here(updateMaterialTransaction({ ...fields, id: item.id }))
  })
  return !!answer?.success
}
