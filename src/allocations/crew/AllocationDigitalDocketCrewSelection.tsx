import { useState } from 'react'
import { CheckboxList } from '#/components/classic/CheckboxList'
import { GlobalButton } from '#/components/classic/GlobalButton'
import { FailedList } from '#/components/classic/lists/FailedList'
import { ListMessage } from '#/components/classic/lists/ListMessage'
import { Screen } from '#/components/classic/Screen'
import { useRecord } from '#/data/queryapi/fetching/useRecord'
import { getAllocationMyTeam } from '#/data/queryapi/reads'
import { t } from '#/foundation/texts/translator'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { readChosen, writeChosen } from './chosenCrew'
import { crewRow } from './crewRow'

const path = '/allocation/:alloc_id/docket/:docket_id/crew/:crew_ids?'

/** Whose work a docket of the crew is about. The address holds the choice. */
export function AllocationDigitalDocketCrewSelection({ match }: RouteProps<typeof path>) {
  const { alloc_id, docket_id, crew_ids } = match.params
  const [tries, setTries] = useState(0)
  const crew = useRecord(getAllocationMyTeam, alloc_id, tries)

  const members = crew?.my_team ?? []
  const everyone = members.map(({ id }) => id)
  const chosen = readChosen(crew_ids, everyone)
  const choose = (ids: readonly number[]) =>
    RouteStore.replace(path, { alloc_id, docket_id, crew_ids: writeChosen(ids, everyone) })
  const goOn = () =>
    RouteStore.push('/docketTemplate/:id/allocation/:allocationId/:crewIds?', {
      id: docket_id,
      allocationId: alloc_id,
      crewIds: chosen.join() || undefined,
    })
  return (
    <Screen title="workerselection" location={match.url}>
      <Screen.AppBarButtons>
        <Screen.AppBarButtons.Checkbox
          label="All"
          isChecked={members.length > 0 && chosen.length === members.length}
          onToggle={(isChecked) => choose(isChecked ? everyone : [])}
        />
      </Screen.AppBarButtons>
      <Screen.Content>
        {crew && members.length === 0 && <ListMessage>{t('allocations.myTeam.noItems')}</ListMessage>}
        {crew === null && <FailedList onRetry={() => setTries(tries + 1)} />}
        <CheckboxList
          items={members.map((member) => ({
            ...crewRow(member),
            value: member.id,
            isChecked: chosen.includes(member.id),
          }))}
          loadingRowsCount={crew === undefined ? 3 : 0}
          checkedValuesAdded={({ value }) => choose([...chosen, value])}
          checkedValuesRemoved={({ value }) => choose(chosen.filter((id) => id !== value))}
        />
      </Screen.Content>
      <Screen.ToolbarButtons grow>
        <GlobalButton buttonText={t('Next')} isDisabled={!crew} onClick={goOn} />
      </Screen.ToolbarButtons>
    </Screen>
  )
}
