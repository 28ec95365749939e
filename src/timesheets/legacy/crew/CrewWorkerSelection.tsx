/*
 * Lets a supervisor search the team list page by page, tick workers and carry their ids on to the
 * crew timesheet form. The search text drives the paged fetch, while the ticked workers are kept
 * apart from it in `selected`, so a new search does not lose those chosen under an earlier one.
 * Ticks in the list and the removable buttons in the toolbar read and change that same selection.
 * `Next` joins the ids with commas into the route, and the form's page splits them again.
 */
import { useState } from 'react'
import { CheckboxList } from '#/components/classic/CheckboxList'
import { GlobalButton } from '#/components/classic/GlobalButton'
import { SearchInput } from '#/components/classic/inputs/SearchInput'
import { EndOfList } from '#/components/classic/lists/EndOfList'
import { FailedList } from '#/components/classic/lists/FailedList'
import { Screen } from '#/components/classic/Screen'
import { usePagedFetch } from '#/data/queryapi/fetching/usePagedFetch'
import { getTeamList } from '#/data/queryapi/reads'
import { t } from '#/foundation/texts/translator'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { RouteStore } from '#/state/navigation/RouteStore'
import './CrewWorkerSelection.css'

interface Worker {
  value: number
  text: string
}

const track = (label: string) => LegacyAnalytics.track('Crew Timesheet', 'Select Workers', label)

/** Whose timesheets a supervisor is about to write. */
export function CrewWorkerSelection() {
  const [query, setQuery] = useState('')
  // True from the start of typing until the input hands over its text. The list counts as loading
  // meanwhile, so rows that belong to the old query are not offered for ticking.
  const [isTyping, setTyping] = useState(false)
  // The name is kept beside the id because the toolbar must show it even when the present search
  // no longer lists that worker.
  const [selected, setSelected] = useState<readonly Worker[]>([])
  const [isListOpen, setListOpen] = useState(false)
  const list = usePagedFetch(query, (page) => getTeamList({ query, page }))
  const isLoading = isTyping || list.isLoading

  const add = ({ value, text }: Worker) => {
    track('Single Worker Selected')
    // Just these two fields are taken over: whether a row is checked is worked out from `selected`
    // at each render, so a stored copy of it could go stale.
    setSelected([...selected, { value, text }])
  }
  const remove = ({ value }: Worker) => {
    track('Single Worker Deselected')
    const others = selected.filter((worker) => worker.value !== value)
    setSelected(others)
    // The button that folds the panel is disabled at zero, so the panel closes together with its
    // last worker. With 12 and 15 chosen, removing 15 leaves the panel open on 12; removing 12 as
    // well closes it.
    if (others.length === 0) setListOpen(false)
  }
  return (
    <Screen title="workerselection">
      <Screen.AppBarButtons>
        <GlobalButton
          buttonText={`${t('Selected')} (${selected.length})`}
          icon={selected.length > 0 ? (isListOpen ? 'viewLess' : 'viewMore') : undefined}
          variant="ghost"
          isDisabled={selected.length === 0}
          onClick={() => setListOpen(!isListOpen)}
        />
      </Screen.AppBarButtons>
      <Screen.SubToolbar>
        {isListOpen && (
          <div className="chosen-workers">
            {selected.map((worker) => (
              <GlobalButton
                key={worker.value}
                buttonText={worker.text}
                icon="clear"
                variant="outline"
                onClick={() => remove(worker)}
              />
            ))}
          </div>
        )}
        <div className="list-search">
          <SearchInput
            onTypingStart={() => {
              track('Search')
              setTyping(true)
            }}
            onChange={(text) => {
              setTyping(false)
              setQuery(text)
            }}
          />
        </div>
      </Screen.SubToolbar>
      <Screen.Content>
        {list.hasFailed && <FailedList onRetry={() => void list.loadMore()} />}
        <CheckboxList
          items={(isLoading ? [] : list.nodes).map(({ id, full_name, tags }) => ({
            value: id,
            text: full_name,
            tags,
            isChecked: selected.some(({ value }) => value === id),
          }))}
          loadingRowsCount={isLoading ? 3 : 0}
          checkedValuesAdded={add}
          checkedValuesRemoved={remove}
        />
        {!isLoading && list.hasMore && <EndOfList itemCount={list.nodes.length} onReached={list.loadMore} />}
      </Screen.Content>
      <Screen.ToolbarButtons grow>
        <GlobalButton
          buttonText={t('Close')}
          variant="ghost"
          color="secondary"
          onClick={RouteStore.popModal}
        />
        <GlobalButton
          buttonText={t('Next')}
          isDisabled={selected.length === 0}
          onClick={() =>
            RouteStore.push('/timesheets/supervisor/crew/add/:userIds?', {
              userIds: selected.map(({ value }) => value).join(),
            })
          }
        />
      </Screen.ToolbarButtons>
    </Screen>
  )
}
