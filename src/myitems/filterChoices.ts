import { chosenDay, chosenId, type FilterValues } from '#/components/classic/filterFields'
import type { RecordFormResultParams } from '#/data/queryapi/reads/forms'

/** The conditions of a list of form results, from its filter panel. */
export const chosenResults = ({ form, dateFrom, dateTo }: FilterValues): RecordFormResultParams => ({
  formId: chosenId(form),
  dateRange: [chosenDay(dateFrom), chosenDay(dateTo)],
})
