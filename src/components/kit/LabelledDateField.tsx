/*
 * A native date input bound to a form field by its name. Reading and writing both go through
 * `datePart`, so a stored timestamp shows as its date and becomes a plain date with the first
 * change.
 */
import type { ComponentProps } from 'react'
import { classNames } from './classNames'
import { LabelledRow } from './LabelledRow'
import { useBoundField } from './useBoundField'

export interface LabelledDateFieldProps extends Omit<
  ComponentProps<'input'>,
  'name' | 'type' | 'value' | 'onChange'
> {
  name: string
  label: string
}

/**
 * "2024-05-03T22:00:00Z" gives "2024-05-03", with no shift of time zone. An emptied input gives
 * undefined, not an empty text.
 */
const datePart = (text: string | undefined) => text?.split('T')[0] || undefined

/** Keeps a plain date, "YYYY-MM-DD". */
export function LabelledDateField({ name, label, className, ...input }: LabelledDateFieldProps) {
  const [value, change] = useBoundField<string>(name)
  return (
    <LabelledRow label={label}>
      <input
        {...input}
        aria-label={label}
        name={name}
        type="date"
        className={classNames(!value && 'empty', className)}
        value={datePart(value) ?? ''}
        onChange={(event) => change(datePart(event.target.value))}
      />
    </LabelledRow>
  )
}
