import { observer } from 'mobx-react-lite'
import { useEffect, useLayoutEffect, useState } from 'react'
import { CheckboxList } from '#/components/classic/CheckboxList'
import { GlobalButton } from '#/components/classic/GlobalButton'
import { FailedList } from '#/components/classic/lists/FailedList'
import { askBeforeLeaving } from '#/components/classic/mayLeave'
import { Screen } from '#/components/classic/Screen'
import { useRecord } from '#/data/queryapi/fetching/useRecord'
import { getAllocation, getAllocationMyTeam } from '#/data/queryapi/reads'
import type { CrewAllocation, LegacyAllocation } from '#/data/queryapi/records'
import { DataStore } from '#/data/queryapi/stores/DataStore'
import { flushPagedStores } from '#/data/queryapi/stores/PagedStore'
import type { TimesheetPayload } from '#/data/queryapi/writes/payloads'
import { useBusy } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { OfflineStore } from '#/offline/OfflineStore'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { whileSessionLasts } from '#/state/session'
import { DialogStore } from '#/state/stores/DialogStore'
import { crewRow } from './crewRow'
import { writeCrewValues } from './crewValues'
import { type PreparedTimesheet, shiftCrewTimesheets } from './CrewTimesheetCache'
import { sendCrewTimesheets } from './sendCrewTimesheets'

type Member = CrewAllocation['my_team'][number]

const track = (label: string) =>
  LegacyAnalytics.track('Allocations', 'Team Timesheet Groundtallys List', label)

/** Others write timesheets too: what was read before doesn't tell who has one. */
function forgetCrew(): void {
  if (OfflineStore.isOffline) return
  DataStore.allocations.flushCache()
  DataStore.allocationsMyTeam.flushCache()
}

/** Whose timesheets a supervisor writes for a shift: some at a time, and all sent together. */
export const AllocationCrewSelection = observer(function AllocationCrewSelection({
  match,
}: RouteProps<'/allocation/:id/timesheetcrew'>) {
  const { id } = match.params
  const [reads, setReads] = useState(0)
  const own = useRecord(getAllocation, id, reads)
  const crew = useRecord(getAllocationMyTeam, id, reads)
  const [selected, setSelected] = useState<readonly number[]>([])
  const [isSubmitting, whileSubmitting] = useBusy()
  useEffect(() => track('Opened'), [])
  useLayoutEffect(() => {
    if (RouteStore.lastAction === 'push') forgetCrew()
    void shiftCrewTimesheets.loadCached()
  }, [])

  const isLoading = own === undefined || crew === undefined
  const members = own ? [own as unknown as Member, ...(crew?.my_team ?? [])] : []
  const open = members.filter(({ timesheet }) => !timesheet?.id)
  // Whoever was quicker with their own keeps nobody else's back.
  const toBeSent = () =>
    shiftCrewTimesheets.all.filter(({ allocation }) => open.some((member) => member.id === allocation.id))
  const written = toBeSent()
  const isEveryone = open.length > 0 && open.every((member) => selected.includes(member.id))

  const addTimesheet = () => {
    LegacyAnalytics.track('Team Timesheet', 'New', 'Opened')
    const chosen = open.filter((member) => selected.includes(member.id))
    RouteStore.pushModal('/allocation/crewtimesheet/:allocationId/:crewUserAndAllocationIds?', {
      allocationId: id,
      crewUserAndAllocationIds: writeCrewValues(
        chosen.map(({ id: allocationId, user }) => ({ allocationId, userId: user.id })),
      ),
    })
  }
  const readShifts = async () => {
    const [newest, newestCrew] = await Promise.all([getAllocation.anew(id), getAllocationMyTeam.anew(id)])
    return [newest, ...(newestCrew?.my_team ?? [])]
  }
  const submit = () =>
    whileSessionLasts(async (here) => {
      track('Submitted')
      const isSure = await here(
        DialogStore.open({ title: 'Confirm', body: 'allocations.crewSubmit', hasCancel: true }),
      )
      if (!isSure || !own) return
      const { actionId } = RouteStore
      const sent = toBeSent()
      const timesheets = sent.map((one) => complete(one, own, members))
      const sending = sendCrewTimesheets(timesheets, { draft: `crew of ${id}`, readShifts })
      const areOut = await here(whileSubmitting(sending))
      if (!areOut) {
        forgetCrew()
        return setReads(reads + 1)
      }
      flushPagedStores()
      await here(shiftCrewTimesheets.remove(sent))
      if (RouteStore.actionId === actionId) RouteStore.pop()
    })

  return (
    <Screen
      title="workerselection"
      location={match.url}
      waiting={isSubmitting}
      onLeave={
        !isSubmitting &&
        written.length > 0 &&
        askBeforeLeaving({
          inner: ['/allocation/crewtimesheet/:allocationId/:crewUserAndAllocationIds?'],
          giveUp: () => shiftCrewTimesheets.remove(written),
        })
      }
    >
      <Screen.AppBarButtons>
        <Screen.AppBarButtons.Checkbox
          label="All"
          isChecked={isEveryone}
          onToggle={(isChecked) => {
            track('All Workers Selected')
            setSelected(isChecked ? open.map((member) => member.id) : [])
          }}
        />
      </Screen.AppBarButtons>
      <Screen.Content>
        {own === null && <FailedList onRetry={() => RouteStore.back()} />}
        <CheckboxList
          items={members.map((member) => ({
            ...crewRow(member),
            value: member.id,
            isChecked: selected.includes(member.id),
            notCheckable: !!member.timesheet?.id,
            icon: written.some(({ allocation }) => allocation.id === member.id) ? 'timesheet' : undefined,
          }))}
          loadingRowsCount={isLoading ? 3 : 0}
          checkedValuesAdded={({ value }) => {
            track('Single Worker Selected')
            setSelected([...selected, value])
          }}
          checkedValuesRemoved={({ value }) => {
            track('Single Worker Deselected')
            setSelected(selected.filter((other) => other !== value))
          }}
        />
      </Screen.Content>
      <Screen.ToolbarButtons grow>
        <GlobalButton
          buttonText={t('AddTimesheet')}
          variant="outline"
          isDisabled={selected.length === 0}
          onClick={addTimesheet}
        />
        <GlobalButton
          buttonText={t('Submit') + (written.length > 0 ? ` (${written.length})` : '')}
          isDisabled={isSubmitting || written.length === 0}
          onClick={submit}
        />
      </Screen.ToolbarButtons>
    </Screen>
  )
})

/** The order is that of the supervisor's shift, the task and the assets are the worker's own. */
function complete(
  timesheet: PreparedTimesheet,
  { order }: LegacyAllocation,
  members: readonly Member[],
): TimesheetPayload {
  const member = members.find(({ id }) => id === timesheet.allocation.id)
  return {
    ...timesheet,
    order: { id: order.id },
    client: order.client && { id: order.client.id, name: order.client.name },
    project: order.project && { id: order.project.id, name: order.project.name },
    task: member && member.order_task.task,
    assets: member?.my_assets.map(({ asset }) => ({ id: asset.id })),
  }
}
