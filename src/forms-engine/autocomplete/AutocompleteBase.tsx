import { useRef, useState, type ReactNode } from 'react'
import { t } from '#/foundation/texts/translator'
import { ClearableInput } from './ClearableInput'
import { Selected } from './Selected'
import { SuggestionItem } from './SuggestionItem'
import { SuggestionList } from './SuggestionList'
import { useCombobox } from './useCombobox'
import './AutocompleteBase.css'

/** The items are the owner's: the picker knows them only by what these functions say of them. */
export interface PickerProps<Item> {
  suggestions: readonly Item[]
  /** Told of each keystroke. */
  onSearch: (text: string) => void
  onSelect: (item: Item) => void
  /** Where it is given, the typed text itself is offered too. */
  onSelectText?: (text: string) => void
  /** Such a text is meant without being chosen: Enter takes it, and so does whoever closes the picker. */
  isWholeText?: (text: string) => boolean
  getSuggestionListItemDisplay: (item: Item) => ReactNode
  /** The picker stays open after a choice. */
  selectMultiple?: boolean
  placeholder?: string
}

interface AutocompleteBaseProps<Item> extends PickerProps<Item> {
  handleClose: () => void
  searchId?: string
  searchLabel?: string
  selected?: readonly Item[]
  getSelectedListItemDisplay?: (item: Item) => string
  onDeselect?: (item: Item) => void
  clearSelect?: () => void
}

const none: readonly never[] = []

/** The opened picker: the search input, what is chosen, and what can be. */
export function AutocompleteBase<Item>({
  handleClose,
  searchId,
  searchLabel,
  suggestions,
  onSearch,
  onSelect,
  onSelectText,
  isWholeText,
  getSuggestionListItemDisplay,
  selectMultiple = false,
  placeholder = '',
  selected = none,
  getSelectedListItemDisplay = String,
  onDeselect = () => undefined,
  clearSelect = () => undefined,
}: AutocompleteBaseProps<Item>) {
  // Nothing is drawn at a keystroke but the typed text, where that can be chosen.
  const [offeredText, setOfferedText] = useState('')
  const input = useRef<HTMLInputElement>(null)
  const search = (text: string) => {
    if (onSelectText) setOfferedText(text)
    onSearch(text)
  }
  const emptySearch = () => {
    input.current!.value = ''
    search('')
  }
  const goOn = () => {
    if (!selectMultiple) return
    if (input.current!.value) emptySearch()
    input.current!.focus()
  }
  const isChosen = selected.some((item) => getSelectedListItemDisplay(item) === offeredText)
  const takeText = (text: string) => {
    onSelectText?.(text)
    goOn()
  }
  const { inputProps, listProps } = useCombobox({
    items: suggestions,
    onClose: handleClose,
    onEnter: () => isWholeText?.(offeredText.trim()) && !isChosen && takeText(offeredText.trim()),
    onChoose(item) {
      onSelect(item)
      goOn()
    },
  })
  return (
    <>
      <div className="picker-search">
        <ClearableInput
          showClearButton={selected.length > 0}
          handleClear={() => {
            clearSelect()
            emptySearch()
          }}
          textFieldProps={{
            id: searchId,
            autoFocus: true,
            inputRef: input,
            label: searchLabel,
            placeholder,
            onChange: ({ target }) => search(target.value),
            slotProps: {
              htmlInput: { ...inputProps, 'aria-label': searchLabel ?? (placeholder || t('common.Search')) },
            },
          }}
        />
      </div>
      {selected.length > 0 && <Selected {...{ selected, getSelectedListItemDisplay, onDeselect }} />}
      {onSelectText && offeredText.trim() && !isChosen && (
        <SuggestionItem
          suggestionDisplay={`${t(selectMultiple ? 'common.Add' : 'common.Select')} "${offeredText}"`}
          onClick={() => takeText(offeredText)}
        />
      )}
      <SuggestionList {...{ suggestions, getSuggestionListItemDisplay }} {...listProps} />
    </>
  )
}
