import { getMaterialTransaction } from '#/data/queryapi/reads'
import type { MaterialTransaction } from '#/data/queryapi/records'
import {
  updateMaterialTransaction,
  type MaterialTransactionFields,
} from '#/data/queryapi/writes/materialTransactions'
import { tryReading } from '#/data/reading'
import { tellWhyNot } from '#/data/tellWhyNot'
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
    const reading = await here(tryReading(getMaterialTransaction.anew(item.id)))
    if (!reading.success) return tellWhyNot(reading)
    // The server says itself that one is gone.
    const newest = reading.data ?? item
    const describe = (name: string) => valueText(Reflect.get(newest, name))
    const edit = { before: toFields(item), own, newest: toFields(newest) }
    const fields = await here(takeUpNewest(edit, describe))
    return here(updateMaterialTransaction({ ...fields, id: item.id }))
  })
  return !!answer?.success
}
