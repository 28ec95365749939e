import type { ComponentType } from 'react'
import type { FilterChoice, FilterField, FilterValues } from './filterFields'

export interface FilterFormProps {
  fields: readonly FilterField[]
  value: FilterValues
  /** Told once after each mount, and then of every change. */
  onChange: (value: FilterValues) => void
}

/** What the filter panel takes from the rooms that are built on the components. */
export interface FilterSources {
  Form: ComponentType<FilterFormProps>
  /** Read while drawing, so that the choices follow them as they load. */
  orderStatuses: () => readonly FilterChoice[]
  loadOrderStatuses: () => void
}

let sources: FilterSources | undefined

/** The forms engine gives its form, the entity stores their order statuses. */
export function provideFilterSources(given: FilterSources): void {
  sources = given
}

export function filterSources(): FilterSources {
  if (!sources) throw new Error('Nobody has provided the form of the filters')
  return sources
}
