import type { ReactNode } from 'react'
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
  opensOnFocus?: boolean
  canClear: boolean
  onClear: () => void
}

/** Shows what is chosen, and opens the picker. */
export const DisplayInput = ({
  fieldId,
  text,
  label,
  isLabelRaised = false,
  placeholder,
  disabled,
  hasError,
  onOpen,
  opensOnFocus = false,
  canClear,
  onClear,
}: DisplayInputProps) => (
  <div id={fieldId === undefined ? undefined : `open-${fieldId}`} className="inputContainer" onClick={onOpen}>
    <ClearableInput
      showClearButton={canClear}
      handleClear={onClear}
      textFieldProps={{
        id: fieldId === undefined ? undefined : `displayInput-${fieldId}`,
        value: text,
        multiline: true,
        label,
        placeholder,
        disabled,
        error: hasError,
        onFocus: opensOnFocus ? onOpen : undefined,
        onKeyDown: ({ key }) => key === 'Enter' && onOpen(),
        slotProps: {
          htmlInput: { readOnly: true, spellCheck: false },
          inputLabel: { shrink: isLabelRaised || text !== '' },
        },
      }}
    />
  </div>
)
