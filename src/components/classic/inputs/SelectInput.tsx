import { t } from '#/foundation/texts/translator'
import { tss } from '#/foundation/theme'
import { EmptyStateNotice } from '../EmptyStateNotice'
import { CancelButton } from '../CancelButton'
import { EndOfList } from '../lists/EndOfList'
import type { SelectableEntry, SelectableItem } from '../lists/SelectableItem'
import { SelectableList } from '../lists/SelectableList'
import { Typography } from '../Typography'
import { InputFrame, type InputFrameOptions } from './InputFrame'
import { mergeSelectedItems } from './mergeSelectedItems'
import { SearchInput } from './SearchInput'
import { SlideUpModalInput } from './SlideUpModalInput'

export interface SelectInputProps extends InputFrameOptions {
  items: readonly SelectableEntry[]
  selectedItem?: SelectableItem | null
  onSelect: (item: SelectableItem) => void
  /** Shows a search box, and is told of every keystroke in it. */
  onSearch?: (search: string) => void
  searchValue?: string
  /** Already translated, over the choices. */
  header?: string
  isLoading?: boolean
  /** Asks for more by a button under the choices. */
  onLoadMoreClick?: () => void
  /** Asks for more when the end comes near, as long as there is more. */
  onLoadMore?: () => Promise<unknown>
  canLoadMore?: boolean
  onCancel?: () => void
  /** The list has gone, whether something was chosen or not. */
  onClosed?: () => void
  openOnMount?: boolean
  onFocusChange?: (isFocused: boolean) => void
}

/** One choice of a list that slides up. */
export function SelectInput(props: SelectInputProps) {
  const { items, selectedItem, onSelect, onSearch, searchValue, header, isLoading, onLoadMoreClick } = props
  const { onLoadMore, canLoadMore, onCancel, onClosed, openOnMount, onFocusChange, onClear, ...frame } = props
  const { classes } = useStyles()
  const shown = selectedItem ? mergeSelectedItems(items, [selectedItem]) : items

  return (
    <SlideUpModalInput<SelectableItem>
      closeOnComponentValueChange
      onChange={(item) => item && onSelect(item)}
      onInputClear={onClear}
      {...{ openOnMount, onFocusChange, onClosed }}
      component={({ onChange }) => (
        <>
          {header && <Typography className={classes.header}>{header}</Typography>}
          {onSearch && <SearchInput defaultSearch={searchValue} onChange={onSearch} />}
          <div className={classes.list}>
            <SelectableList
              items={shown}
              onItemClick={onChange}
              isLoading={isLoading}
              onLoadMoreClick={onLoadMore ? undefined : onLoadMoreClick}
            />
            {!isLoading && shown.length === 0 && (
              <EmptyStateNotice icon="warning" primaryText={t('search.empty')} />
            )}
            {onLoadMore && canLoadMore && shown.length > 0 && (
              <EndOfList itemCount={shown.length} onReached={onLoadMore} margin={400} />
            )}
          </div>
        </>
      )}
      footerButtons={({ onCancel: close }) => (
        <CancelButton
          fullWidth
          onClick={() => {
            onCancel?.()
            close()
          }}
        />
      )}
    >
      <InputFrame controlIcon="dropDown" {...frame}>
        {selectedItem && <SelectedLabel {...selectedItem} />}
      </InputFrame>
    </SlideUpModalInput>
  )
}

function SelectedLabel({ primary }: SelectableItem) {
  if (typeof primary !== 'string' && !primary.label) return primary.element
  return <Typography noWrap>{typeof primary === 'string' ? primary : primary.label}</Typography>
}

const useStyles = tss.withName('SelectInput').create(() => ({
  header: { padding: '1rem 2rem' },
  list: { flex: 1, minHeight: 0, overflow: 'hidden auto', overscrollBehavior: 'contain' },
}))
