import { useField, useFormikContext } from 'formik'
import { useEffect, useRef } from 'react'

/** What every field of a form needs. */
export interface FormFieldProps<Value> {
  /** Of its value: a key, or a path such as "workItems[0].time". */
  name: string
  /** For a screen that does more with a value than to keep it. */
  setFieldValue?: (name: string, value: Value, shouldValidate?: boolean) => unknown
}

/** Connects an input to one value of the surrounding form. */
export function useFormField<Value>({ name, setFieldValue }: FormFieldProps<Value>) {
  const form = useFormikContext()
  const [{ value }, { error }] = useField<Value | null | undefined>(name)
  useShownWhenFirstError(name)
  return {
    form,
    value,
    // A list's own fields have messages by place.
    error: typeof error === 'string' ? error : undefined,
    change: (next: Value, shouldValidate?: boolean) =>
      void (setFieldValue ?? form.setFieldValue)(name, next, shouldValidate),
    leave: () => void form.setFieldTouched(name),
  }
}

/** Only after an attempt to submit: the form is checked at each change too, and the page must not jump then. */
function useShownWhenFirstError(name: string): void {
  const { errors, submitCount, isSubmitting } = useFormikContext()
  const judged = useRef(submitCount)
  const isFirstError = Object.keys(errors)[0] === name
  useEffect(() => {
    if (isSubmitting || judged.current === submitCount) return
    judged.current = submitCount
    if (isFirstError) document.getElementById(name)?.scrollIntoView({ behavior: 'smooth', block: 'nearest' })
  }, [name, submitCount, isSubmitting, isFirstError])
}
