/*
 * Keeps the field's value as an immutable list of label and value entries, or null where nothing
 * is chosen. The choices come from useAutocompleteData, those already taken are left out, and
 * Autocomplete shows the rest and reports choices, typed texts and removals. Each of these ends in
 * onChange with a new value; no copy is held here, so a change shows once the owner passes that
 * value back.
 */
import { List, Map as PersistentMap } from 'immutable'
import { useMemo } from 'react'
import { t, tp, translator } from '#/foundation/texts/translator'
import type { FieldProps } from '../FieldProps'
import { FieldMessages } from '../fields/FieldMessages'
import { getRequiredTextLabel } from '../requiredLabel'
import { Autocomplete } from './Autocomplete'
import { fieldHint } from './fieldHint'
import { useAutocompleteData } from './useAutocompleteData'

/** `freeText` marks what the user typed. */
type ChosenItem = PersistentMap<string, string | boolean>
type ChosenItems = List<ChosenItem>

interface Choice {
  label: string
  value: number | string | null
}

const namedTypes = new Set([
  'activity',
  'asset',
  'client',
  'competency',
  'contact',
  'digital_docket_template',
  'induction',
  'project',
  'supplier',
  'tag',
  'task',
  'user',
  'taskgroup',
])

const labelOf = ({ label }: Choice) => label

/** Picks several records of a kind, and takes typed texts where the field allows them. */
export function ChipAhead(props: FieldProps<ChosenItems | null>) {
  const { metadata, value, onChange, invalidMsgs, viewMode } = props
  const { type, question, is_required, floatingLabelText, allowFreeText = false } = metadata
  const { onSearch, loading, autocomplete, hasNothing } = useAutocompleteData(props)
  // A type that is not in the set goes by the word for a result: "worker" gives common.result.
  const typeKey = `common.${namedTypes.has(type) ? type : 'result'}`
  const placeholder = translator.replaceTerms(metadata.placeholder) ?? ''

  // toJS builds new objects at each call; the memo keeps them the same until the value changes, so
  // the filtered list below is not rebuilt at each drawing.
  const selected = useMemo(() => (value?.toJS() ?? []) as unknown as Choice[], [value])
  const suggestions = useMemo(() => {
    const taken = new Set(selected.map((choice) => choice.value))
    // Chosen values are stored as strings, so a listed value is made one before it is looked up: 0
    // from the list matches the stored "0".
    return taken.size > 0 ? autocomplete.filter((item) => !taken.has(String(item.value))) : autocomplete
  }, [autocomplete, selected])

  const add = (entry: ChosenItem) => onChange((value ?? List()).push(entry))
  // Takes out whatever entries share the value, and turns an emptied list into null, which is also
  // what clearing gives.
  const remove = (choice: Choice) => {
    const rest = value?.filter((entry) => entry.get('value') !== choice.value)
    onChange(rest?.isEmpty() ? null : (rest ?? null))
  }

  const label = getRequiredTextLabel(
    is_required && !question,
    translator.replaceTerms(floatingLabelText) || metadata.label || tp(typeKey, 1),
  )
  // Where typed texts are taken, an empty list is no dead end: the placeholder stands here instead
  // of the no-data text.
  const hint = fieldHint({
    family: 'chipahead',
    typeKey,
    loading,
    hasNothing: hasNothing && !allowFreeText,
    label: hasNothing ? placeholder : label,
  })
  return (
    <>
      <Autocomplete<Choice>
        classes={metadata.autocompleteClasses}
        label={hint || placeholder}
        suggestions={suggestions}
        selected={selected}
        placeholder={placeholder}
        selectMultiple
        getSelectedInputDisplay={labelOf}
        getSuggestionListItemDisplay={labelOf}
        getSelectedListItemDisplay={labelOf}
        platform={metadata.platform}
        dialogCloseLabel={t('common.ok')}
        openOnMount={metadata.openOnMount}
        onClose={metadata.onAutocompleteClose}
        hideDisplay={metadata.hideDisplay}
        disabled={viewMode === 'readonly'}
        hasError={invalidMsgs.size > 0}
        onSearch={onSearch}
        onSelect={(item) => add(PersistentMap({ label: item.label, value: String(item.value) }))}
        onSelectText={
          allowFreeText
            ? (text) => add(PersistentMap({ label: text, value: text, freeText: true }))
            : undefined
        }
        isWholeText={metadata.isWholeText}
        onDeselect={remove}
        clearSelect={() => onChange(null)}
      />
      <FieldMessages messages={invalidMsgs} />
    </>
  )
}
