import type { ScreenTab } from '#/components/classic/TabbedScreen'
import type { RecordFormResultParams } from '#/data/queryapi/reads/forms'
import type { FormResult } from '#/data/queryapi/records'
import { FormResultCardList } from '#/forms/lists/FormResultCardList'
import { chosenResults } from './filterChoices'
import { RecordTab } from './RecordTab'

interface FormResultsTab<Params> {
  type: 'asset' | 'team'
  /** Whose they are, and those that the user wants to see. */
  params: Params
  read: (params: Params) => Promise<FormResult[] | null>
  onFilter: (filter: RecordFormResultParams) => void
}

/** The forms that were filled in for a record or by a worker. */
export const formResultsTab = <Params extends RecordFormResultParams>({
  type,
  params,
  read,
  onFilter,
}: FormResultsTab<Params>): ScreenTab => ({
  label: 'FormResults',
  filters: {
    filters: ['form', 'dateFrom', 'dateTo'],
    onValuesChanged: (values) => onFilter(chosenResults(values)),
  },
  content: () => (
    <RecordTab params={params} read={read}>
      {(formResults, isLoading) => (
        <FormResultCardList formResults={formResults} type={type} isLoading={isLoading} />
      )}
    </RecordTab>
  ),
})
