import type { FilterValues } from '#/components/classic/filterFields'
import type { RecordFormResultParams } from '#/data/queryapi/reads/forms'

/** What the filter panel gives, as the lists are asked with it. */

export const chosenDay = (date: unknown): string | undefined =>
  typeof date === 'string' && date ? date.slice(0, 10) : undefined

export const chosenId = (choice: unknown): string | undefined =>
  (choice as { value?: string } | null | undefined)?.value || undefined

export const chosenResults = ({ form, dateFrom, dateTo }: FilterValues): RecordFormResultParams => ({
  formId: chosenId(form),
  dateRange: [chosenDay(dateFrom), chosenDay(dateTo)],
})
