/*
 * Shows three tabs, chosen by the route: forms to begin, results in progress and submitted
 * results. The filter lives here, above the tabs, so that the two result tabs share it and the
 * forms tab can set it before it leads to the results in progress. Offline there is no filter in
 * the toolbar, and the tab for results in progress lists what FormProgressStore holds on the
 * device.
 */
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import type { FilterChoice, FilterValues } from '#/components/classic/filterFields'
import { Screen } from '#/components/classic/Screen'
import { TabBar } from '#/components/classic/TabBar'
import { PagedStore } from '#/data/queryapi/stores/PagedStore'
import { t } from '#/foundation/texts/translator'
import { OfflineStore } from '#/offline/OfflineStore'
import { FormProgressStore } from '#/offline/progressStores'
import { AnalyticsTracker } from '#/state/analytics/AnalyticsTracker'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { useKeptState } from '#/state/navigation/useKeptState'
import { FormsTab } from './FormsTab'
import { ResultsTab } from './ResultsTab'
import { SavedFormList } from './SavedFormList'

const tabs = [
  { value: 'forms', label: 'Forms' },
  { value: 'saved', label: 'forms.inProgressForms' },
  { value: 'submitted', label: 'forms.submitted' },
] as const
type Tab = (typeof tabs)[number]['value']

interface FormsState {
  filter: FilterValues
  /** The filter was set for the user, who shall see it. */
  isFilterOpen: boolean
}

/**
 * The store can hold other records too; only those whose item is marked in_progress are listed.
 */
const getSavedForms = () =>
  FormProgressStore.findAll().filter(({ item }) => (item as { in_progress?: boolean }).in_progress)

/** The tenant's forms, and what the user has made of them. */
export const FormsScreen = observer(function FormsScreen({ match }: RouteProps<'/forms/:tab/:search?'>) {
  const { search = '' } = match.params
  // An unknown tab in the route falls back to the forms.
  const tab = tabs.find(({ value }) => value === match.params.tab)?.value ?? 'forms'
  const [{ filter, isFilterOpen }, change] = useKeptState<FormsState>('Forms', {
    filter: {},
    isFilterOpen: false,
  })
  const { isOffline } = OfflineStore
  useEffect(() => LegacyAnalytics.track('Forms', 'Forms list', 'Opened'), [])

  const openTab = (next: Tab) => {
    PagedStore.formResults.flushCache()
    // Only the forms tab carries a search. Leaving it empties the search in the route, so coming
    // back through the tabs starts without one.
    RouteStore.replace('/forms/:tab/:search?', { tab: next, search: next === 'forms' ? search : '' })
  }
  const onFilterChange = (values: FilterValues) => {
    const { form, dateFrom: from, dateTo: to } = values
    change({ filter: { form, dateFrom: from, dateTo: to } })
    // A cleared form filter has no value, and the event then goes out with formId undefined.
    const formId = (form as FilterChoice | null)?.value
    AnalyticsTracker.track('FilterFormResults', { formId, from, to })
  }
  const showInProgress = (form: FilterChoice) => {
    // Dates that were already set stay and narrow the list too, so the filter is opened for the
    // user to see what applies.
    change({ filter: { ...filter, form }, isFilterOpen: true })
    openTab('saved')
  }

  // The key makes React mount a new Screen for each tab. Its inner state starts anew, and
  // isInitiallyOpen is read again after showInProgress has set it.
  return (
    <Screen
      key={tab}
      title="Forms"
      location={match.url}
      rememberScroll
      toolbarFilters={
        tab === 'forms' || isOffline
          ? undefined
          : {
              filters: ['form', 'dateFrom', 'dateTo'],
              filterValues: filter,
              isInitiallyOpen: isFilterOpen,
              onValuesChanged: onFilterChange,
            }
      }
    >
      <Screen.SubToolbar>
        <TabBar
          fullWidth
          tabs={tabs.map(({ value, label }) => ({ value, label: t(label) }))}
          selected={tab}
          onChange={openTab}
        />
      </Screen.SubToolbar>
      <Screen.Content>
        {tab === 'forms' && <FormsTab firstSearch={search} onViewInProgress={showInProgress} />}
        {tab === 'saved' && isOffline && <SavedFormList savedForms={getSavedForms()} />}
        {(tab === 'submitted' || (tab === 'saved' && !isOffline)) && (
          <ResultsTab inProgress={tab === 'saved'} filter={filter} />
        )}
      </Screen.Content>
    </Screen>
  )
})
