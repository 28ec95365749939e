/*
 * Binds a time input to its form value. A message from the caller, even an empty one, goes before
 * the form's error.
 */
import { TimeInput, type TimeInputProps } from '../inputs/TimeInput'
import { useFormField, type FormFieldProps } from './useFormField'

export type TimeFieldProps = FormFieldProps<string> & Omit<TimeInputProps, 'value' | 'onChange'>

export function TimeField({ setFieldValue, errorMessage, ...input }: TimeFieldProps) {
  const { value, error, change } = useFormField({ name: input.name, setFieldValue })
  return <TimeInput {...input} value={value} errorMessage={errorMessage ?? error} onChange={change} />
}
