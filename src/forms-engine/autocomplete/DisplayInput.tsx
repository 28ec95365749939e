import { useRef, type KeyboardEvent, type ReactNode } from 'react'
import { ClearableInput } from './ClearableInput'
import './DisplayInput.css'

interface DisplayInputProps {
  /** Of the field: tests and the app's own styles find its parts by it. */
  fieldId?: number | string
  /** What is chosen, in full: it takes as many lines as it needs. */
  text: string
  label?: ReactNode
  isLabelRaised?: boolean
  placeholder?: string
  disabled: boolean
  hasError?: boolean
  onOpen: () => void
  onFocus?: () => void
  canClear: boolean
  onClear: () => void
}

/** Shows what is chosen, and opens the picker. */
export function DisplayInput({
  fieldId,
  text,
  label,
  isLabelRaised = false,
  placeholder,
  disabled,
  hasError,
  onOpen,
  onFocus,
  canClear,
  onClear,
}: DisplayInputProps) {
  const input = useRef<HTMLInputElement>(null)
  return (
    <div
      id={fieldId === undefined ? undefined : `open-${fieldId}`}
      className="inputContainer"
      onClick={onOpen}
    >
      <ClearableInput
        showClearButton={canClear}
        handleClear={() => {
          onClear()
          // The button goes: whoever has no finger on the screen would be back at the top of the page.
          input.current!.focus()
        }}
        textFieldProps={{
          id: fieldId === undefined ? undefined : `displayInput-${fieldId}`,
          value: text,
          inputRef: input,
          multiline: true,
          label,
          placeholder,
          disabled,
          error: hasError,
          onFocus,
          slotProps: {
            htmlInput: {
              readOnly: true,
              spellCheck: false,
              onKeyDown: ({ key }: KeyboardEvent) => key === 'Enter' && onOpen(),
            },
            inputLabel: { shrink: isLabelRaised || text !== '' },
          },
        }}
      />
    </div>
  )
}
