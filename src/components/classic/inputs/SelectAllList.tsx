import { t } from '#/foundation/texts/translator'
import { tss } from '#/foundation/theme'
import { isGroupedItem, type SelectableEntry, type SelectableItem } from '../lists/SelectableItem'
import { SelectableList } from '../lists/SelectableList'
import { SelectableListItem } from '../lists/SelectableListItem'
import { isSameSelectableItem, mergeSelectedItems } from './mergeSelectedItems'

export interface SelectAllListProps {
  items: readonly SelectableEntry[]
  selected: readonly SelectableItem[]
  /** Gets all that is now chosen. */
  onChange: (selected: SelectableItem[]) => void
  isLoading?: boolean
  /** A first row chooses all, or none. */
  hasSelectAll?: boolean
}

/** Choices of which several may be taken. */
export function SelectAllList({
  items,
  selected,
  onChange,
  isLoading,
  hasSelectAll = false,
}: SelectAllListProps) {
  const { classes } = useStyles()
  const shown = mergeSelectedItems(items, selected)
  const areAllSelected = itemsOf(shown).every(({ isSelected }) => isSelected)
  const without = (chosen: readonly SelectableItem[], item: SelectableItem) =>
    chosen.filter((each) => !isSameSelectableItem(each, item))

  const toggle = (item: SelectableItem) => {
    const others = without(selected, item)
    onChange(others.length < selected.length ? others : [...selected, item])
  }
  const toggleAll = () => {
    // What was chosen before the list was narrowed by a search stays chosen.
    const all = itemsOf(items)
    onChange(areAllSelected ? [] : [...all.reduce(without, selected), ...all])
  }

  return (
    <div className={classes.list}>
      {hasSelectAll && items.length > 1 && (
        <SelectableListItem
          item={{
            value: 'all',
            primary: t(areAllSelected ? 'DeselectAll' : 'SelectAll'),
            isSelected: areAllSelected,
          }}
          onItemClick={toggleAll}
        />
      )}
      <SelectableList items={shown} onItemClick={toggle} isLoading={isLoading} />
    </div>
  )
}

const itemsOf = (entries: readonly SelectableEntry[]): SelectableItem[] =>
  entries.flatMap((entry) => (isGroupedItem(entry) ? [...entry.items] : [entry]))

const useStyles = tss.withName('SelectAllList').create(({ theme }) => ({
  list: {
    flex: 1,
    minHeight: 0,
    overflow: 'hidden auto',
    overscrollBehavior: 'contain',
    background: theme.palette.brand.alabaster,
  },
}))
