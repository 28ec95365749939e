import { getMaterialTransaction } from '#/data/queryapi/reads'
import type { MaterialTransaction } from '#/data/queryapi/records'
import {
  type MaterialTransactionDocket,
  type MaterialTransactionFields,
  updateMaterialTransaction,
} from '#/data/queryapi/writes/materialTransactions'
import { saveEdit } from '#/data/writing/saveEdit'
import { tellWhyNot } from '#/data/writing/tellWhyNot'
import { t } from '#/foundation/texts/translator'
import { isSame, told } from '#/state/edits'
import { whileSessionLasts } from '#/state/session'
import { itemLabels } from './itemLabels'

/** A docket that has arrived has the address of its picture, and no name of a file. */
const isSameField = (one: unknown, other: unknown): boolean => isSame(essenceOf(one), essenceOf(other))
const essenceOf = (value: unknown) =>
  Array.isArray(value)
    ? value.map((row: object) =>
        'docket_date' in row ? essenceOfDocket(row as MaterialTransactionDocket) : row,
      )
    : value
const essenceOfDocket = ({ image, number, docket_date }: MaterialTransactionDocket) => [
  image?.path,
  number || null,
  docket_date?.slice(0, 10) || null,
]

/**
 * Changes an item over what others have made of it since it was opened. `toFields` gives an item as its form does that
 * leaves it untouched.
 */
export async function changeItem(
  item: MaterialTransaction,
  own: MaterialTransactionFields,
  toFields: (item: MaterialTransaction) => MaterialTransactionFields,
): Promise<boolean> {
  const answer = await whileSessionLasts(() =>
    saveEdit({
      found: item,
      own,
      toFields,
      isSame: isSameField,
      // The record has the names of what is linked.
      describe: (newest) => (name) => told(t(itemLabels[name] ?? name), Reflect.get(newest, name)),
      read: () => getMaterialTransaction.anew(item.id),
      send: (fields) => updateMaterialTransaction({ ...fields, id: item.id }),
    }),
  )
  return !!answer && tellWhyNot(answer).success
}
