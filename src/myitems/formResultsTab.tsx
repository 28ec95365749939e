import type { FilterValues } from '#/components/classic/filterFields'
import type { ScreenTab } from '#/components/classic/TabbedScreen'
import type { RecordFormResultParams } from '#/data/queryapi/reads/forms'
import type { FormResult } from '#/data/queryapi/records'
import { FormResultCardList } from '#/forms/lists/FormResultCardList'
import { chosenResults } from './filterChoices'
import { RecordTab } from './RecordTab'

interface FormResultsTab<Params> {
  type: 'asset' | 'team'
  /** Whose they are. */
  owner: Params
  read: (params: Params) => Promise<FormResult[] | null>
  filter: FilterValues
  onFilter: (filter: FilterValues) => void
}

/** The forms that were filled in for a record or by a worker. */
export const formResultsTab = <Params extends RecordFormResultParams>({
  type,
  owner,
  read,
  filter,
  onFilter,
}: FormResultsTab<Params>): ScreenTab => ({
  label: 'FormResults',
  filters: {
    filters: ['form', 'dateFrom', 'dateTo'],
    filterValues: filter,
    onValuesChanged: onFilter,
  },
  content: () => (
    <RecordTab params={{ ...owner, ...chosenResults(filter) }} read={read}>
      {(formResults, isLoading) => (
        <FormResultCardList formResults={formResults} type={type} isLoading={isLoading} />
      )}
    </RecordTab>
  ),
})
