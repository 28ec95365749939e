import { t } from '#/foundation/texts/translator'
import { GlobalButton } from '../GlobalButton'
import { SkeletonText } from '../SkeletonText'
import { isGroupedItem, type SelectableEntry, type SelectableItem } from './SelectableItem'
import { SelectableListItem } from './SelectableListItem'

export interface SelectableListProps {
  items: readonly SelectableEntry[]
  onItemClick: (item: SelectableItem) => void
  isLoading?: boolean
  /** There are more pages: a button under the choices asks for the next one. */
  onLoadMoreClick?: () => void
}

/** The choices of a picker. */
export function SelectableList({
  items,
  onItemClick,
  isLoading = false,
  onLoadMoreClick,
}: SelectableListProps) {
  return (
    <div aria-busy={isLoading}>
      {items.map((item) => (
        <SelectableListItem key={entryKey(item)} item={item} onItemClick={onItemClick} />
      ))}
      {isLoading && <LoadingChoices />}
      {!isLoading && onLoadMoreClick && (
        <GlobalButton buttonText={t('search.loadMore')} variant="ghost" fullWidth onClick={onLoadMoreClick} />
      )}
    </div>
  )
}

/** Choices of one value may differ in their text. */
const entryKey = (entry: SelectableEntry): string =>
  isGroupedItem(entry)
    ? `group ${entry.groupTitle}`
    : `${entry.value} ${typeof entry.primary === 'string' ? entry.primary : ''}`

/** Two rows stand in for the choices that are on their way. */
function LoadingChoices() {
  return [1, 2].map((row) => (
    <div key={row} className="selectable-item">
      <span className="selectable-item-texts">
        <SkeletonText width="short" />
        <SkeletonText height="medium" />
      </span>
    </div>
  ))
}
