import { translator } from '#/foundation/texts/translator'
import type { FieldChoice } from '../FieldMetadata'
import type { FieldProps } from '../FieldProps'
import { getRequiredTextLabel } from '../requiredLabel'
import { InputBox } from './InputBox'

type Chosen = FieldChoice['value']
type DropdownProps = Pick<FieldProps<Chosen>, 'metadata' | 'value' | 'onChange' | 'viewMode'> & {
  hasError?: boolean
}

/** One of a few choices, picked from the phone's own list. */
export function Dropdown({
  metadata: { choices = [], show_empty_option, question, floatingLabelText, label: unseenLabel, is_required },
  value,
  onChange,
  viewMode,
  hasError = false,
}: DropdownProps) {
  const label = translator.replaceTerms(getRequiredTextLabel(is_required && !question, floatingLabelText))
  const isUnanswered = value === ''
  const isKnown = isUnanswered || choices.some((choice) => choice.value === value)
  // An answer that the template no longer offers stays until another one is chosen.
  const offered = isKnown ? choices : [{ value }, ...choices]
  return (
    <InputBox label={label} hasError={hasError}>
      <select
        value={isUnanswered ? '' : offered.findIndex((choice) => choice.value === value)}
        disabled={viewMode === 'readonly'}
        aria-label={label ? undefined : (question ?? unseenLabel)}
        aria-invalid={hasError}
        onChange={({ target }) => onChange(target.value === '' ? '' : offered[Number(target.value)]!.value)}
      >
        {(show_empty_option || isUnanswered) && <option value="" />}
        {offered.map((choice, at) => (
          <option key={choice.value} value={at}>
            {choice.label ?? choice.value}
          </option>
        ))}
      </select>
    </InputBox>
  )
}
