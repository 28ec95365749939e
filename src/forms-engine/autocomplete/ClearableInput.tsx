/*
 * Draws a standard, full-width text field with a clear button at its end when asked; the emptying
 * itself is left to handleClear.
 */
import { TextField, type TextFieldProps } from '#/foundation/theme/olderKit'
import { ClearInputButton } from './ClearInputButton'

interface ClearableInputProps {
  handleClear: () => void
  showClearButton: boolean
  /**
   * Can override variant and fullWidth, but its input slot gives way to the clear button.
   */
  textFieldProps: TextFieldProps
}

/** A text input that can be emptied with one tap. */
export const ClearableInput = ({ handleClear, showClearButton, textFieldProps }: ClearableInputProps) => (
  <TextField
    variant="standard"
    fullWidth
    {...textFieldProps}
    slotProps={{
      ...textFieldProps.slotProps,
      input: { endAdornment: showClearButton && <ClearInputButton handleClear={handleClear} /> },
    }}
  />
)
