import { NumberInput, type NumberInputProps } from '../inputs/NumberInput'
import { useFormField, type FormFieldProps } from './useFormField'

/** Shows the message that it is given, not the form's. */
export type NumberFieldProps = FormFieldProps<string> & Omit<NumberInputProps, 'value' | 'onChange'>

export function NumberField({ setFieldValue, ...input }: NumberFieldProps) {
  const { value, change } = useFormField({ name: input.name, setFieldValue })
  return <NumberInput {...input} value={value} onChange={change} />
}
