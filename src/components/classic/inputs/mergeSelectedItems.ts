import { isGroupedItem, type SelectableEntry, type SelectableItem } from '../lists/SelectableItem'

/** Two choices may share a value and differ in their text. */
export const isSameSelectableItem = (a: SelectableItem, b: SelectableItem): boolean =>
  a.value === b.value && (typeof a.primary !== 'string' || a.primary === b.primary)

/** What is chosen comes first and is marked; the rest follows in its order, without groups that are used up. */
export function mergeSelectedItems(
  items: readonly SelectableEntry[],
  selected: readonly SelectableItem[],
): SelectableEntry[] {
  const isLeft = (item: SelectableItem) => !selected.some((chosen) => isSameSelectableItem(chosen, item))
  const rest = items.flatMap((entry): SelectableEntry[] => {
    if (!isGroupedItem(entry)) return isLeft(entry) ? [entry] : []
    const left = entry.items.filter(isLeft)
    return left.length > 0 ? [{ ...entry, items: left }] : []
  })
  return [...selected.map((item) => ({ ...item, isSelected: true })), ...rest]
}
