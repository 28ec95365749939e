/** One text for whatever went wrong: a text, a list of failures, an answer of a server or an exception. */
export function errorText(value: unknown): string {
  if (typeof value === 'string' && value) return value
  if (Array.isArray(value)) return value.length > 0 ? errorText(value[0]) : 'Error'
  if (typeof value !== 'object' || value === null) return 'Error'
  const { data, message, errors } = value as Record<string, unknown>
  const found = [data, message].find((text) => typeof text === 'string' && text)
  return typeof found === 'string' ? found : errorText(Array.isArray(errors) ? errors : undefined)
}
