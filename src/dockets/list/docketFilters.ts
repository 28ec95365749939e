/*
 * Covers both directions of the filter: what the panel offers and reports back, and how its raw
 * values become query parameters.
 */
import { DateTime } from 'luxon'
import { chosenDay, type FilterValues } from '#/components/classic/filterFields'
import type { ToolbarFilters } from '#/components/classic/ToolbarFilterPanel'
import type { DateBounds } from '#/data/queryapi/reads'

export interface DocketFilter {
  docketTemplateId?: string
  dateRange?: DateBounds
}

/** By template and by the days on which they were made. */
export const getDocketResultFilters = (
  filterValues: FilterValues,
  onValuesChanged: (values: FilterValues) => void,
): ToolbarFilters => ({
  filters: ['digital_docket_template', 'dateFrom', 'dateTo'],
  filterValues,
  onValuesChanged,
  dateFromToRules: {
    defaultFrom: DateTime.now().minus({ months: 3 }).toISODate(),
    defaultTo: DateTime.now().toISODate(),
    restrictedThreeMonth: true,
  },
})

/**
 * The range is a pair in the order from, to, even when no day was chosen. The three months given
 * to the panel as a default aren't added here.
 */
export const toDocketFilter = (values: FilterValues): DocketFilter => ({
  docketTemplateId: (values.digital_docket_template as { value?: string } | null | undefined)?.value,
  dateRange: [chosenDay(values.dateFrom), chosenDay(values.dateTo)],
})
