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
import { CrewAllocationsTab } from './CrewAllocationsTab'
import { CrewDetailsTab } from './CrewDetailsTab'
import { CrewTimesheetsTab } from './CrewTimesheetsTab'

type CrewRoute = RouteProps<'/myitems/worker/:id/:tab/:search?'>

interface CrewState {
  showPast: boolean
  timesheets: FilterValues
  results: FilterValues
}

/** One worker of the crew, with what they hold, where they work and what they have handed in. */
export const CrewDetail = observer(function CrewDetail({ match }: CrewRoute) {
  const { id } = match.params
  const { record: worker, hasFailed, retry } = useObservedRecord('users', id, getTeamWorker)
  const [{ showPast, timesheets, results }, change] = useKeptState<CrewState>(`CrewDetail ${id}`, {
    showPast: false,
    timesheets: {},
    results: {},
  })
  useEffect(() => LegacyAnalytics.track('Workers', 'Details', 'Opened'), [])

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
              showPast={showPast}
              onSortChange={(past) => change({ showPast: past })}
            />
          ),
        },
        timesheets: {
          label: 'Timesheets',
          filters: {
            filters: ['date', 'task', 'client', 'project'],
            filterValues: timesheets,
            onValuesChanged: (values) => change({ timesheets: values }),
          },
          content: () => (
            <CrewTimesheetsTab filter={{ ...chosenWork(timesheets), userId: id, isSupervisor: true }} />
          ),
        },
        forms: formResultsTab({
          type: 'team',
          owner: { userId: id },
          filter: results,
          read: getTeamFormResultsList,
          onFilter: (filter) => change({ results: filter }),
        }),
      }}
    />
  )
})
