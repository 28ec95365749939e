import { DateTime } from 'luxon'
import { observer } from 'mobx-react-lite'
import { useEffect, useLayoutEffect, useRef, useState } from 'react'
import { makeClientRow, makeTimeRangeRow } from '#/components/classic/cards/cardRows'
import type { CardItem } from '#/components/classic/cards/CardItem'
import { GroupedCardList } from '#/components/classic/cards/GroupedCardList'
import { chosenWork, type FilterValues } from '#/components/classic/filterFields'
import { GlobalButton } from '#/components/classic/GlobalButton'
import { FailedList } from '#/components/classic/lists/FailedList'
import { askBeforeLeaving } from '#/components/classic/mayLeave'
import { Screen } from '#/components/classic/Screen'
import { queryApiPageSize } from '#/data/queryapi/fetching/ListQueryParams'
import { usePagedFetch } from '#/data/queryapi/fetching/usePagedFetch'
import { sendCrewTimesheets } from '#/allocations/crew/sendCrewTimesheets'
import { getTeamAllocation } from '#/data/queryapi/reads'
import { getCrewAllocationList, type CrewDayParams } from '#/data/queryapi/reads/allocations'
import { flushPagedStores, PagedStore } from '#/data/queryapi/stores/PagedStore'
import { t } from '#/foundation/texts/translator'
import { useBusy, usePassingTime } from '#/foundation/hooks'
import { statusPaletteColor } from '#/foundation/theme/statusPaletteColor'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { useKeptState } from '#/state/navigation/useKeptState'
import { whileSessionLasts } from '#/state/session'
import { DialogStore } from '#/state/stores/DialogStore'
import { isoDatePart, makeFormattedDate } from '#/util/dates'
import { orderTaskLabel } from '#/util/orderTaskLabel'
import { CrewAllocationStore, type CrewShift } from './CrewAllocationStore'
import { CrewShiftActions } from './CrewShiftActions'
import { getCrewShifts } from './getCrewShifts'

const leaving = askBeforeLeaving({
  inner: ['/crewAllocation/:id', '/myitems/addCrewTimesheets/:crewIds'],
  giveUp: CrewAllocationStore.clear,
})

const today = () => DateTime.now().toISODate()

/** The day that is shown as long as no other was chosen: that of the timesheets that wait, or else today. */
const usualDay = () => isoDatePart(CrewAllocationStore.timesheets[0]?.submitted_date ?? today())

const toDay = (chosen: FilterValues): CrewDayParams => {
  const work = chosenWork(chosen)
  return { ...work, date: work.date ?? usualDay() }
}

/** The crew's shifts of a day, to write one timesheet for several of them and to send all at once. */
export const CrewAllocations = observer(function CrewAllocations({
  match,
}: RouteProps<'/myitems/crewAllocations'>) {
  const [{ chosen }, change] = useKeptState<{ chosen: FilterValues }>('CrewAllocations', {
    chosen: {},
  })
  usePassingTime()
  const day = toDay(chosen)
  const [reads, setReads] = useState(0)
  const [isSending, whileSending] = useBusy()
  const list = usePagedFetch(JSON.stringify({ ...day, reads }), () => getCrewShifts(day), Infinity)
  const { selectedAllocations, timesheets, setSelectedAllocations } = CrewAllocationStore
  const isFuture = day.date > today()
  const open = CrewAllocationStore.withoutTimesheet(list.nodes)
  const isEveryoneSelected = open.every(({ id }) => selectedAllocations.some((one) => one.id === id))

  // Who comes from the menu begins anew, but for what was neither sent nor given up; who comes back goes on.
  useLayoutEffect(() => {
    void CrewAllocationStore.restore()
    if (RouteStore.lastAction !== 'push') return
    setSelectedAllocations([])
    // Others write timesheets too, and one's own have arrived since.
    PagedStore.allocations.flushCache()
  }, [setSelectedAllocations])

  const shownDate = useRef(day.date)
  useEffect(() => {
    // Nobody sees any more who was chosen on another day.
    if (shownDate.current !== day.date) setSelectedAllocations([])
    shownDate.current = day.date
  }, [day.date, setSelectedAllocations])

  const filter = (values: FilterValues) => {
    const next = toDay(values)
    change({ chosen: { ...values, date: next.date === usualDay() ? undefined : next.date } })
    LegacyAnalytics.track('Crew Allocations', 'List', 'Filter Crew Allocations', {
      client_id: next.clientId,
      project_id: next.projectId,
      task_id: next.taskId,
      user_id: next.userId,
    })
  }

  const addTimesheet = () => {
    LegacyAnalytics.track('Crew Allocations', 'Add Timesheet', 'Opened')
    const crewIds = selectedAllocations.map(({ user }) => user!.id).join(',')
    RouteStore.pushModal('/myitems/addCrewTimesheets/:crewIds', { crewIds })
  }

  /** Somebody else may have been faster with one of the timesheets. */
  const checkOtherDevicesSoon = async () => {
    PagedStore.allocations.flushCache()
    if (await getCrewAllocationList(day, { isQuiet: true })) setReads(reads + 1)
  }
  const send = () =>
    whileSessionLasts(async (here) => {
      const { actionId } = RouteStore
      // Another tab may have sent some while the question stood here.
      const { timesheets } = CrewAllocationStore
      const readShifts = () =>
        Promise.all(timesheets.map(({ allocation }) => getTeamAllocation.anew(allocation.id)))
      const sending = { draft: 'crew allocations', readShifts, onTaken: CrewAllocationStore.forget }
      const areOut = await here(whileSending(sendCrewTimesheets(timesheets, sending)))
      if (!areOut) return here(checkOtherDevicesSoon())
      flushPagedStores()
      CrewAllocationStore.forget(timesheets)
      if (RouteStore.actionId === actionId) RouteStore.pop()
    })
  const submit = () =>
    DialogStore.open({
      title: 'Confirm',
      body: 'allocations.crewSubmit',
      hasCancel: true,
      onSuccessClick: send,
    })

  return (
    <Screen
      title="myitems.crewAllocations"
      location={match.url}
      waiting={isSending}
      // What is on its way arrives without them, or waits here.
      onLeave={!isSending && timesheets.length > 0 && leaving}
      toolbarFilters={{
        filters: ['date', 'client', 'project', 'task', 'user'],
        filterValues: { ...chosen, date: day.date },
        defaultDate: usualDay(),
        isRequired: { date: true },
        onValuesChanged: filter,
      }}
    >
      <Screen.AppBarButtons>
        {open.length > 0 && !isFuture && (
          <Screen.AppBarButtons.Checkbox
            label="All"
            isChecked={isEveryoneSelected}
            onToggle={() => setSelectedAllocations(isEveryoneSelected ? [] : open)}
          />
        )}
      </Screen.AppBarButtons>
      <Screen.Content>
        <h2 className="card-group-title">{makeFormattedDate(day.date).as('longStringDate')}</h2>
        {list.hasFailed ? (
          <FailedList onRetry={() => void list.loadMore()} />
        ) : (
          <GroupedCardList
            cards={list.nodes.map((shift) => toCard(shift, isFuture))}
            isLoading={list.isLoading}
            loadingIcon="order"
            limit={queryApiPageSize}
          />
        )}
      </Screen.Content>
      <Screen.ToolbarButtons grow>
        <GlobalButton
          buttonText={t('AddTimesheet')}
          variant="outline"
          isDisabled={selectedAllocations.length === 0 || isFuture}
          onClick={addTimesheet}
        />
        <GlobalButton
          buttonText={t('Submit') + (timesheets.length > 0 ? ` (${timesheets.length})` : '')}
          isDisabled={list.isLoading || timesheets.length === 0}
          onClick={submit}
        />
      </Screen.ToolbarButtons>
    </Screen>
  )
})

const workerOf = (shift: CrewShift) =>
  shift.timesheet?.id && CrewAllocationStore.isPrepared(shift)
    ? t('full.name.submitted.sheet', shift.user?.full_name ?? '')
    : shift.user?.full_name

const toCard = (shift: CrewShift, isFuture: boolean): CardItem => ({
  key: String(shift.id),
  rowDividers: false,
  rows: [
    { label: 'Worker', text: workerOf(shift), icon: 'user' },
    makeClientRow(shift.order),
    { label: 'Task', text: orderTaskLabel(shift.order_task), icon: 'task' },
    makeTimeRangeRow(
      () => shift.start_time,
      () => shift.end_time,
      'Time',
      'time',
    ),
  ],
  statusColor: statusPaletteColor(shift.status.name),
  onClick: () => RouteStore.push('/crewAllocation/:id', { id: shift.id }),
  // A prepared one can be given back, also when somebody else was faster.
  actions:
    shift.timesheet?.id && !CrewAllocationStore.isPrepared(shift) ? null : (
      <CrewShiftActions shift={shift} isFuture={isFuture} />
    ),
})
