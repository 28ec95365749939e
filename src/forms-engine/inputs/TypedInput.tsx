import { translator } from '#/foundation/texts/translator'
import type { FieldProps } from '../FieldProps'
import { getRequiredTextLabel } from '../requiredLabel'
import { InputBox } from './InputBox'

interface InputKind {
  /** Of the browser's own input. */
  type: string
  /** What that can show of a stored answer. */
  length?: number
}

const kinds: Record<string, InputKind> = {
  number: { type: 'number' },
  date: { type: 'date', length: 'YYYY-MM-DD'.length },
  datetime: { type: 'datetime-local', length: 'YYYY-MM-DDTHH:mm'.length },
  time: { type: 'time', length: 'HH:mm'.length },
}

export type TypedAnswer = string | number | null

interface TypedInputProps extends Pick<
  FieldProps<TypedAnswer>,
  'metadata' | 'value' | 'onChange' | 'viewMode'
> {
  /** What an emptied input reports. */
  emptyAnswer?: TypedAnswer
  hasError?: boolean
}

/** A text, a number, a day or a time, typed into the browser's own input for it. */
export function TypedInput({
  metadata: { type, question, floatingLabelText, placeholder, is_required, multiLine },
  value,
  onChange,
  viewMode,
  emptyAnswer = null,
  hasError = false,
}: TypedInputProps) {
  const kind = kinds[type]
  const isNumber = type === 'number'
  const label = translator.replaceTerms(getRequiredTextLabel(is_required && !question, floatingLabelText))
  const isReadOnly = viewMode === 'readonly'
  const text = String(value ?? '').slice(0, kind?.length)
  const hasLines = type === 'textarea' || multiLine
  const input = {
    // React leaves "0.0" alone while it means the same number: it may become "0.05".
    value: isNumber && text ? Number(text) : text,
    // A label has its place in the input while there is a placeholder, if only a blank.
    placeholder: (!isReadOnly && translator.replaceTerms(placeholder)) || ' ',
    readOnly: isReadOnly,
    'aria-label': label ? undefined : (question ?? undefined),
    'aria-invalid': hasError,
    onChange({ target }: { target: { value: string } }) {
      if (target.value === '') onChange(emptyAnswer)
      else onChange(isNumber ? Number(target.value) : target.value)
    },
  }
  return (
    <InputBox label={label} hasError={hasError} lines={hasLines ? text || input.placeholder : undefined}>
      {hasLines ? (
        <textarea rows={2} {...input} />
      ) : (
        <input
          // The browser would show the pattern of a date that was never given.
          type={(text || !isReadOnly) && kind ? kind.type : 'text'}
          {...(isNumber && { inputMode: 'decimal', step: 'any' })}
          {...input}
        />
      )}
    </InputBox>
  )
}
