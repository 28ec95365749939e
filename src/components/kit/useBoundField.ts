import { useField } from 'formik'

/** A field of the surrounding form: a change is stored and makes the form show the field's message. */
export function useBoundField<Value>(name: string): [Value | undefined, (value: Value | undefined) => void] {
  const [{ value }, , helpers] = useField<Value | undefined>(name)
  const change = (next: Value | undefined) => {
    // Only the new value is worth a validation.
    void helpers.setTouched(true, false)
    void helpers.setValue(next)
  }
  return [value, change]
}
