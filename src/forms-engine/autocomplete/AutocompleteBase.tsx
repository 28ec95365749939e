import { useRef } from 'react'
import { t } from '#/foundation/texts/translator'
import { ClearableInput } from './ClearableInput'
import { Selected } from './Selected'
import { SuggestionList } from './SuggestionList'
import { useCombobox } from './useCombobox'

/** The items are the owner's: the picker knows them only by what these functions say of them. */
export interface PickerProps<Item> {
  selected: readonly Item[]
  suggestions: readonly Item[]
  search: string
  onSearch: (text: string) => void
  /** With a suggestion, or with the text as it was typed. */
  onSelect: (choice: Item | string) => void
  onDeselect: (item: Item) => void
  clearSelect: () => void
  /** The picker stays open after a choice. */
  selectMultiple?: boolean
  /** Offers the typed text itself. */
  allowFreeText?: boolean
  getSelectedListItemDisplay: (item: Item) => string
  getSuggestionListItemDisplay: (item: Item) => string
  placeholder?: string
  disabled?: boolean
}

interface AutocompleteBaseProps<Item> extends PickerProps<Item> {
  open: boolean
  handleClose: () => void
}

/** The opened picker: the search input, what is chosen, and what can be. */
export function AutocompleteBase<Item>({
  open,
  handleClose,
  selected,
  suggestions,
  search,
  onSearch,
  onSelect,
  onDeselect,
  clearSelect,
  selectMultiple = false,
  allowFreeText = false,
  getSelectedListItemDisplay,
  getSuggestionListItemDisplay,
  placeholder = '',
  disabled = false,
}: AutocompleteBaseProps<Item>) {
  const input = useRef<HTMLInputElement>(null)
  const choose = (choice: Item | string) => {
    onSelect(choice)
    if (selectMultiple) input.current?.focus()
  }
  const { inputProps, listProps } = useCombobox({
    isOpen: open,
    items: suggestions,
    onChoose: choose,
    onClose: handleClose,
  })
  const offersText =
    allowFreeText && search.trim() && !selected.some((item) => getSuggestionListItemDisplay(item) === search)

  return (
    <>
      <div className="picker-dialog-search">
        <ClearableInput
          showClearButton={selected.length > 0 && !disabled}
          handleClear={() => {
            clearSelect()
            onSearch('')
          }}
          textFieldProps={{
            autoFocus: true,
            inputRef: input,
            value: search,
            placeholder,
            disabled,
            onChange: (event) => onSearch(event.target.value),
            slotProps: { htmlInput: { ...inputProps, 'aria-label': placeholder || t('common.Search') } },
          }}
        />
      </div>
      {open && (
        <>
          {selected.length > 0 && <Selected {...{ selected, getSelectedListItemDisplay, onDeselect }} />}
          {offersText && (
            <button type="button" className="suggestion typed-suggestion" onClick={() => choose(search)}>
              {t(selectMultiple ? 'common.Add' : 'common.Select')} "{search}"
            </button>
          )}
          <SuggestionList
            suggestions={suggestions}
            getSuggestionListItemDisplay={getSuggestionListItemDisplay}
            {...listProps}
          />
        </>
      )}
    </>
  )
}
