import type { Validator } from './formValidators'

/** The validators of each field, in the order of the fields on the page. */
export type FormRules<Values> = {
  readonly [Name in keyof Values]?: readonly Validator<Values[Name], Values>[]
}

/**
 * The messages of the fields that fail, for the form's `validate`. The last validator that fails decides a field's
 * message. After an attempt to submit, the fields bring the first one into view.
 */
export function validateForm<Values>(
  values: Values,
  rules: FormRules<Values>,
): Partial<Record<keyof Values, string>> {
  const errors: Partial<Record<keyof Values, string>> = {}
  for (const name of Object.keys(rules) as (keyof Values)[])
    for (const validate of rules[name] ?? []) {
      const message = validate(values[name], values)
      if (message) errors[name] = message
    }
  return errors
}
