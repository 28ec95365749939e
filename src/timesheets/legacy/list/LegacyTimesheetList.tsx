import { DateTime } from 'luxon'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { CardCheckbox } from '#/components/classic/cards/CardCheckbox'
import { GroupedCardList } from '#/components/classic/cards/GroupedCardList'
import { chosenWork, type FilterValues } from '#/components/classic/filterFields'
import { GlobalButton } from '#/components/classic/GlobalButton'
import { FailedList } from '#/components/classic/lists/FailedList'
import { Screen } from '#/components/classic/Screen'
import { usePagedFetch } from '#/data/queryapi/fetching/usePagedFetch'
import { getTimesheetList } from '#/data/queryapi/reads'
import type { LegacyTimesheet } from '#/data/queryapi/records'
import { DataStore } from '#/data/queryapi/stores/DataStore'
import { PagedStore } from '#/data/queryapi/stores/PagedStore'
import { t } from '#/foundation/texts/translator'
import { currentId } from '#/offline/adoptedIds'
import { OfflineStore } from '#/offline/OfflineStore'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { useKeptState } from '#/state/navigation/useKeptState'
import { PlatformSettingKey } from '#/state/settings/platformSettings'
import { AppStore } from '#/state/stores/AppStore'
import { makeFormattedDate } from '#/util/dates'
import { addLooseTimesheet } from '../../creation/addTimesheet'
import { ActionButtons } from './ActionButtons'
import { legacyTimesheetCard } from './legacyTimesheetCard'
import {
  canEdit,
  confirmApproveTimesheets,
  openTimesheetEdit,
  openTimesheetSign,
  type TimesheetAction,
} from './timesheetActions'

type ListProps =
  RouteProps<'/timesheets/mytimesheets/:search?'> | RouteProps<'/timesheets/supervisor/:search?'>

interface ListState {
  filter: FilterValues
  selectedIds: readonly number[]
}

/** The timesheets of a worker, or those of the crew. */
export const LegacyTimesheetList = observer(function LegacyTimesheetList({ match }: ListProps) {
  const isSupervisor = match.path === '/timesheets/supervisor/:search?'
  const [{ filter, selectedIds }, change] = useKeptState<ListState>(match.path, {
    filter: {},
    selectedIds: [],
  })
  const { isOffline } = OfflineStore
  const [turn, setTurn] = useState(0)
  const list = usePagedFetch(JSON.stringify([chosenWork(filter), isOffline, turn]), (page) => {
    // Much may have happened to them since.
    if (page === 0) PagedStore.timesheets.clearPagedKeys()
    return getTimesheetList({ ...chosenWork(filter), isSupervisor, page })
  })
  const timesheets = list.nodes.map((node) => DataStore.timesheets.get(currentId(node.id)) ?? node)
  const canSelect = ({ signature, is_approved }: LegacyTimesheet) =>
    !isOffline && (!signature || (isSupervisor && !is_approved))
  const selected = timesheets.filter((one) => selectedIds.includes(one.id) && canSelect(one))
  const select = (id: number, isSelected: boolean) => {
    const others = selectedIds.filter((other) => other !== id)
    change({ selectedIds: isSelected ? [...others, id] : others })
  }

  const applyFilter = (values: FilterValues) => {
    const next = chosenWork(values)
    change({ filter: values })
    if (JSON.stringify(next) === JSON.stringify(chosenWork(filter))) return
    const [category, label] = isSupervisor
      ? ['Crew Timesheet', 'Filtered']
      : ['Timesheet', 'Filter Timesheets']
    LegacyAnalytics.track(category!, 'List', label!, {
      project_id: next.projectId,
      task_id: next.taskId,
      user_id: next.userId,
    })
  }

  const toCard = (timesheet: LegacyTimesheet) => ({
    ...legacyTimesheetCard(timesheet, { showWorker: isSupervisor }),
    onClick: () =>
      RouteStore.push(
        isSupervisor ? '/timesheets/supervisor/:id/details' : '/timesheets/mytimesheets/:id/details',
        { id: timesheet.id },
      ),
    actions:
      canEdit(timesheet) || canSelect(timesheet) ? (
        <>
          {canEdit(timesheet) && (
            <GlobalButton
              buttonText={t('Edit')}
              variant="ghost"
              onClick={() => openTimesheetEdit(timesheet, isSupervisor)}
            />
          )}
          {canSelect(timesheet) && (
            <CardCheckbox
              label={`${t('Timesheet')} #${timesheet.id}`}
              isChecked={selected.includes(timesheet)}
              onChange={(isChecked) => select(timesheet.id, isChecked)}
            />
          )}
        </>
      ) : null,
  })

  return (
    <Screen
      title="Timesheets"
      location={match.path}
      rememberScroll
      onRefresh={() => setTurn(turn + 1)}
      toolbarFilters={
        isOffline
          ? undefined
          : {
              filters: ['date', 'task', 'client', ...(isSupervisor ? (['user', 'project'] as const) : [])],
              filterValues: filter,
              onValuesChanged: applyFilter,
            }
      }
    >
      <Screen.Content>
        {list.hasFailed ? (
          <FailedList onRetry={() => void list.loadMore()} />
        ) : (
          <GroupedCardList
            cards={byDay(timesheets).map(([groupTitle, ofDay]) => ({
              groupTitle,
              cards: ofDay.map(toCard),
              noMarginTop: true,
            }))}
            isLoading={list.isLoading}
            loadingIcon="timesheet"
            onLoadMore={list.loadMore}
            canLoadMore={list.hasMore}
          />
        )}
      </Screen.Content>
      <Screen.ToolbarButtons grow helper={hintOf(selected)}>
        <ActionButtons
          actions={listToolbarButtons(selected, isSupervisor, () => change({ selectedIds: [] }))}
        />
      </Screen.ToolbarButtons>
    </Screen>
  )
})

/** The newest day first. */
function byDay(timesheets: readonly LegacyTimesheet[]): [title: string, timesheets: LegacyTimesheet[]][] {
  const dayOf = ({ submitted_date }: LegacyTimesheet) => submitted_date?.slice(0, 10) ?? ''
  const days = new Map<string, LegacyTimesheet[]>()
  for (const timesheet of timesheets.toSorted((a, b) => dayOf(b).localeCompare(dayOf(a))))
    days.set(dayOf(timesheet), [...(days.get(dayOf(timesheet)) ?? []), timesheet])
  return [...days].map(([day, ofDay]) => [day && makeFormattedDate(day).as('longStringDate'), ofDay])
}

function hintOf(selected: readonly LegacyTimesheet[]) {
  if (selected.some(({ is_approved }) => is_approved))
    return { text: 'timesheet.noApprove', icon: 'complete' as const }
  return selected.some(({ signature }) => signature)
    ? { text: 'timesheet.noSign', icon: 'signature' as const }
    : null
}

/** What can be done with the selected timesheets; without any, the way to a new one. */
function listToolbarButtons(
  selected: readonly LegacyTimesheet[],
  isSupervisor: boolean,
  clearSelection: () => void,
): TimesheetAction[] {
  if (selected.length === 0) return addAction(isSupervisor)
  const ids = selected.map(({ id }) => id)
  const approve: TimesheetAction = {
    label: 'Approve',
    icon: 'complete',
    isDisabled: selected.some(({ is_approved }) => is_approved),
    onClick: () => {
      const shows = (one: LegacyTimesheet) => legacyTimesheetCard(one, { showWorker: true })
      void confirmApproveTimesheets({ timesheets: selected, isSupervisor, shows }).then(clearSelection)
    },
  }
  const sign: TimesheetAction = {
    label: 'Sign',
    icon: 'signature',
    isDisabled: selected.some(({ signature }) => signature),
    onClick: () => openTimesheetSign(ids, isSupervisor),
  }
  return isSupervisor ? [approve, sign] : [sign]
}

function addAction(isSupervisor: boolean): TimesheetAction[] {
  if (AppStore.settingIsTrue(PlatformSettingKey.hideTimesheetAddButton)) return []
  const add = () => {
    if (isSupervisor) return RouteStore.pushModal('/timesheets/supervisor/crew/select')
    if (!OfflineStore.isOffline) return addLooseTimesheet(DateTime.now())
    LegacyAnalytics.track('Timesheet', 'List', 'Add New')
    RouteStore.pushModal('/timesheets/add')
  }
  return [{ label: 'AddTimesheet', icon: 'add', onClick: add }]
}
