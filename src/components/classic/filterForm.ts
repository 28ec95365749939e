import type { ComponentType } from 'react'
import type { FilterField, FilterValues } from './filterFields'

export interface FilterFormProps {
  fields: readonly FilterField[]
  value: FilterValues
  /** Told once after each mount, and then of every change. */
  onChange: (value: FilterValues) => void
}

let form: ComponentType<FilterFormProps> | undefined

/** The forms engine, which is built on the components, gives the filter panel its form. */
export function provideFilterForm(given: ComponentType<FilterFormProps>): void {
  form = given
}

export function filterForm(): ComponentType<FilterFormProps> {
  if (!form) throw new Error('Nobody has provided the form of the filters')
  return form
}
