/*
 * Shows one worker in six tabs. The worker record is read once, for the title and the details tab;
 * the other tabs read their own lists by the worker's id. The allocation sort and the two sets of
 * filters are kept here together and handed to the tabs, which report a new choice back through
 * callbacks.
 */
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { ComplianceCardList, type ComplianceType } from '#/components/classic/compliance/ComplianceCardList'
import { chosenWork, type FilterValues } from '#/components/classic/filterFields'
import { getTeamFormResultsList } from '#/data/queryapi/reads/forms'
import { getTeamCompetencyList, getTeamInductionList, getTeamWorker } from '#/data/queryapi/reads/people'
import { t } from '#/foundation/texts/translator'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { useKeptState } from '#/state/navigation/useKeptState'
import { TabbedScreen, type ScreenTab } from '#/components/classic/TabbedScreen'
import { formResultsTab } from '../formResultsTab'
import { useObservedRecord } from '../useObservedRecord'
import { type AllocationSort, CrewAllocationsTab } from './CrewAllocationsTab'
import { CrewDetailsTab } from './CrewDetailsTab'
import { CrewTimesheetsTab } from './CrewTimesheetsTab'

type CrewRoute = RouteProps<'/myitems/worker/:id/:tab/:search?'>

/**
 * Every field needs a starting value in the useKeptState call below.
 */
interface CrewState {
  allocationSort: AllocationSort
  timesheetFilters: FilterValues
  formResultFilters: FilterValues
}

/** One worker of the crew, with what they hold, where they work and what they have handed in. */
export const CrewDetail = observer(function CrewDetail({ match }: CrewRoute) {
  const { id } = match.params
  // A failure here goes to the whole screen, while the allocation and timesheet lists show their
  // own through RecordTab.
  const { record: worker, hasFailed, retry } = useObservedRecord('users', id, getTeamWorker)
  // One entry per worker holds all three choices, and each callback below passes only the field
  // that it changes.
  const [{ allocationSort, timesheetFilters, formResultFilters }, change] = useKeptState<CrewState>(
    `CrewDetail ${id}`,
    { allocationSort: 'showFuture', timesheetFilters: {}, formResultFilters: {} },
  )
  // Counts once per mount, whichever tab is open.
  useEffect(() => LegacyAnalytics.track('Workers', 'Details', 'Opened'), [])

  // Competencies and inductions differ only in type and label, so both tabs are built here. The
  // search text becomes the name in the query, and isTyping shows the list as loading until that
  // text is settled.
  const held = (type: ComplianceType, label: string): ScreenTab => ({
    label,
    searched: (name, isTyping) => (
      <ComplianceCardList
        type={type}
        isLoading={isTyping}
        getCompetencyList={getTeamCompetencyList}
        getInductionList={getTeamInductionList}
        queryArgs={{ userId: id, name }}
      />
    ),
  })
  // Until the worker has loaded, the title shows the id in place of the name.
  return (
    <TabbedScreen
      title={t('myitems.user.detailTitle', worker?.full_name ?? id)}
      match={match}
      hasFailed={hasFailed}
      onRetry={retry}
      tabs={{
        details: { label: 'Details', content: () => <CrewDetailsTab worker={worker} /> },
        competencies: held('competency', 'Competencies'),
        inductions: held('induction', 'Inductions'),
        allocations: {
          label: 'Allocations',
          content: () => (
            <CrewAllocationsTab
              userId={id}
              sort={allocationSort}
              onSortChange={(sort) => change({ allocationSort: sort })}
            />
          ),
        },
        timesheets: {
          label: 'Timesheets',
          filters: {
            filters: ['date', 'task', 'client', 'project'],
            filterValues: timesheetFilters,
            onValuesChanged: (values) => change({ timesheetFilters: values }),
          },
          // The worker's id and isSupervisor come after the spread, so nothing in the chosen
          // filters can replace them and the list stays with this worker.
          content: () => (
            <CrewTimesheetsTab filter={{ ...chosenWork(timesheetFilters), userId: id, isSupervisor: true }} />
          ),
        },
        forms: formResultsTab({
          type: 'team',
          owner: { userId: id },
          filter: formResultFilters,
          read: getTeamFormResultsList,
          onFilter: (filter) => change({ formResultFilters: filter }),
        }),
      }}
    />
  )
})
