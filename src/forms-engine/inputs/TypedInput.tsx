import { translator } from '#/foundation/texts/translator'
import { TextField } from '#/foundation/theme/olderKit'
import type { FieldProps } from '../FieldProps'
import { getRequiredTextLabel } from '../requiredLabel'

interface InputKind {
  /** Of the browser's own input. */
  type?: string
  inputMode?: 'decimal'
  /** What the browser's input can show of a stored answer. */
  length?: number
  multiline?: boolean
}

const kinds: Record<string, InputKind> = {
  text: {},
  textarea: { multiline: true },
  number: { type: 'number', inputMode: 'decimal' },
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
  const { type: inputType = 'text', inputMode, length, multiline = multiLine } = kinds[type] ?? {}
  const label = translator.replaceTerms(getRequiredTextLabel(is_required && !question, floatingLabelText))
  const isDate = length !== undefined
  const change = (text: string) => {
    if (text === '') onChange(emptyAnswer)
    else onChange(type === 'number' ? Number(text) : text)
  }
  return (
    <TextField
      variant="standard"
      fullWidth
      type={inputType}
      label={label}
      placeholder={translator.replaceTerms(placeholder)}
      multiline={multiline}
      minRows={2}
      error={hasError}
      value={String(value ?? '').slice(0, length)}
      onChange={({ target }) => change(target.value)}
      slotProps={{
        // The browser shows the form of a date even in an empty input.
        inputLabel: isDate ? { shrink: true } : undefined,
        htmlInput: {
          inputMode,
          step: type === 'number' ? 'any' : undefined,
          readOnly: viewMode === 'readonly',
          'aria-label': label ? undefined : question,
        },
      }}
    />
  )
}
