import { useField } from 'formik'

/** What is wrong with a field of the surrounding form, once the worker has been there. */
export function FieldError({ name }: { name: string }) {
  const [, { error, touched }] = useField(name)
  return error && touched ? (
    <div role="alert" className="caption list-caption leave-form-error">
      {error}
    </div>
  ) : null
}
