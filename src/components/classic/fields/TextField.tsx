/*
 * Binds a text input to its form value. leave stands before the spread, so an onBlur from the
 * caller replaces it, while value and error can't be replaced.
 */
import { TextInput, type TextInputProps } from '../inputs/TextInput'
import { useFormField, type FormFieldProps } from './useFormField'

export type TextFieldProps = FormFieldProps<string> &
  Omit<TextInputProps, 'value' | 'onChange' | 'errorMessage'>

export function TextField({ setFieldValue, ...input }: TextFieldProps) {
  const { value, error, change, leave } = useFormField({ name: input.name, setFieldValue })
  return <TextInput onBlur={leave} {...input} value={value} errorMessage={error} onChange={change} />
}
