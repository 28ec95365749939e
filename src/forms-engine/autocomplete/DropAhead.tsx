import { Map as PersistentMap } from 'immutable'
import { useState } from 'react'
import { t, tp, translator } from '#/foundation/texts/translator'
import { TextField } from '#/foundation/theme/olderKit'
import type { FieldProps } from '../FieldProps'
import { FieldMessages } from '../fields/FieldMessages'
import { getRequiredTextLabel } from '../requiredLabel'
import type { AutocompleteItem } from './DataManager'
import { DisplayInput } from './DisplayInput'
import { fieldHint } from './fieldHint'
import { PickerDialog } from './PickerDialog'
import { SuggestionList } from './SuggestionList'
import { useAutocompleteData } from './useAutocompleteData'
import { useCombobox } from './useCombobox'

export type ChosenItem = PersistentMap<'label' | 'value', string>

/** Picks one record of a kind, such as the client. */
export function DropAhead(props: FieldProps<ChosenItem | null>) {
  const { metadata, value, onChange, invalidMsgs, viewMode } = props
  const { id, type, question, is_required, floatingLabelText, placeholder } = metadata
  const { searchText, onSearch, loading, autocomplete, disabled } = useAutocompleteData(props)
  const [open, setOpen] = useState(false)
  const typeKey = `common.${type}`
  const isEditable = viewMode === 'edit'

  const handleOpen = () => {
    if (!disabled && !loading) setOpen(true)
  }
  const handleClose = () => {
    onSearch('')
    setOpen(false)
  }
  const { inputProps, listProps } = useCombobox({
    isOpen: open,
    items: autocomplete,
    onClose: handleClose,
    onChoose(item) {
      onChange(PersistentMap({ label: item.label, value: String(item.value) }))
      handleClose()
    },
  })

  const label = floatingLabelText
    ? getRequiredTextLabel(is_required && !question, translator.replaceTerms(floatingLabelText))
    : tp(typeKey, 1)
  const hint = fieldHint({
    family: 'dropahead',
    typeKey,
    loading,
    hasNothing: isEditable && autocomplete.length === 0 && searchText === '',
    label,
  })
  return (
    <>
      <DisplayInput
        fieldId={id}
        text={value?.get('label') ?? ''}
        label={hint}
        isLabelRaised={open}
        placeholder={translator.replaceTerms(placeholder)}
        disabled={disabled || loading}
        hasError={invalidMsgs.size > 0}
        onOpen={handleOpen}
        opensOnFocus
        canClear={isEditable && value !== null}
        onClear={() => onChange(null)}
      />
      <FieldMessages messages={invalidMsgs} />
      <PickerDialog open={open} onClose={handleClose} closeLabel={t('common.Cancel')}>
        <div className="picker-dialog-search">
          <TextField
            id={`search-${id}`}
            variant="standard"
            fullWidth
            autoFocus
            label={`${t('common.Search')} ${tp(typeKey, 2)}`}
            value={searchText}
            onChange={({ target }) => onSearch(target.value)}
            slotProps={{ htmlInput: inputProps }}
          />
        </div>
        <SuggestionList suggestions={autocomplete} getSuggestionListItemDisplay={describe} {...listProps} />
      </PickerDialog>
    </>
  )
}

const describe = ({ label, description }: AutocompleteItem) => (
  <>
    {label}
    {description && <div className="suggestion-description">{description}</div>}
  </>
)
