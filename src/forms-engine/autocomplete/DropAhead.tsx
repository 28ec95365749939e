/*
 * Shows the one chosen record in a read-only input and lets the user change it in a dialog with a
 * search. A tap, Enter or focus on the input leads to handleOpen; choosing a row passes the new
 * value to onChange and closes the dialog. The choices and the loading state come from
 * useAutocompleteData, whose search is emptied again at each closing.
 */
import { Map as PersistentMap } from 'immutable'
import { useRef, useState } from 'react'
import { t, tp, translator } from '#/foundation/texts/translator'
import type { FieldProps } from '../FieldProps'
import { FieldMessages } from '../fields/FieldMessages'
import { getRequiredTextLabel } from '../requiredLabel'
import { AutocompleteBase } from './AutocompleteBase'
import type { AutocompleteItem } from './DataManager'
import { DisplayInput } from './DisplayInput'
import { fieldHint } from './fieldHint'
import { PickerDialog } from './PickerDialog'
import { useAutocompleteData } from './useAutocompleteData'

type ChosenItem = PersistentMap<'label' | 'value', string>

/** Picks one record of a kind, such as the client. */
export function DropAhead(props: FieldProps<ChosenItem | null>) {
  const { metadata, value, onChange, invalidMsgs, viewMode } = props
  const { id, type, question, is_required, floatingLabelText, placeholder } = metadata
  const { onSearch, askAgain, loading, autocomplete, hasNothing, disabled } = useAutocompleteData(props)
  const [open, setOpen] = useState(false)
  /** The focus that comes back from the picker, or from the clear button, opens nothing. */
  const ignoreFocus = useRef(false)
  const typeKey = `common.${type}`
  const isEditable = viewMode === 'edit'

  const handleOpen = () => {
    if (loading) return
    // With nothing to choose, a tap asks again instead of opening. A field that is only read is
    // disabled too, but there hasNothing is false, so nothing happens.
    if (!disabled) setOpen(true)
    else if (hasNothing) askAgain()
  }
  const handleClose = () => {
    // Set before the dialog goes, since the focus that it hands back to the input would open it
    // again.
    ignoreFocus.current = true
    // The next opening starts from the whole list; where no text was typed, this asks for nothing.
    onSearch('')
    setOpen(false)
  }
  const label = floatingLabelText
    ? getRequiredTextLabel(is_required && !question, translator.replaceTerms(floatingLabelText))
    : tp(typeKey, 1)
  const hint = fieldHint({
    family: 'dropahead',
    typeKey,
    loading,
    hasNothing,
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
        onFocus={() => {
          if (!ignoreFocus.current) handleOpen()
          // Spent by one focus: the next one opens the picker again.
          ignoreFocus.current = false
        }}
        canClear={isEditable && value !== null}
        onClear={() => {
          // DisplayInput focuses its input right after this call, so the flag must be up by then.
          ignoreFocus.current = true
          onChange(null)
        }}
      />
      <FieldMessages messages={invalidMsgs} />
      <PickerDialog open={open} onClose={handleClose} closeLabel={t('common.Cancel')}>
        <AutocompleteBase
          searchId={`search-${id}`}
          searchLabel={`${t('common.Search')} ${tp(typeKey, 2)}`}
          suggestions={autocomplete}
          getSuggestionListItemDisplay={describe}
          onSearch={onSearch}
          onSelect={({ label: chosen, value: id }) => {
            // The value is kept as a string: 12 becomes "12".
            onChange(PersistentMap({ label: chosen, value: String(id) }))
            handleClose()
          }}
          handleClose={handleClose}
        />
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
