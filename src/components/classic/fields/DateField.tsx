/*
 * Binds a date input to the form value of the same name; the form's date, error and change handler
 * are set last and so win over the spread props.
 */
import { DatePickerInput, type DatePickerInputProps } from '../inputs/datepicker/DatePickerInput'
import { useFormField, type FormFieldProps } from './useFormField'

export type DateFieldProps = FormFieldProps<string> &
  Omit<DatePickerInputProps, 'date' | 'onDateChange' | 'errorMessage'>

export function DateField({ setFieldValue, ...input }: DateFieldProps) {
  const { value, error, change } = useFormField({ name: input.name, setFieldValue })
  return <DatePickerInput {...input} date={value} errorMessage={error} onDateChange={change} />
}
