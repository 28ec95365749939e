import { observer } from 'mobx-react-lite'
import { AllocationCardList } from '#/components/classic/cards/AllocationCardList'
import { useRecord } from '#/data/queryapi/fetching/useRecord'
import { getAllocationMyTeam } from '#/data/queryapi/reads'
import { PlatformSettingKey } from '#/state/settings/platformSettings'
import { AppStore } from '#/state/stores/AppStore'

/** Who else works on the shift. */
export const LegacyTeamSection = observer(function LegacyTeamSection({
  allocationId,
}: {
  allocationId: number
}) {
  const crew = useRecord(getAllocationMyTeam, allocationId)
  return (
    <AllocationCardList
      allocations={crew?.my_team ?? []}
      isLoading={crew === undefined}
      icon="user"
      customEmptyMessage="allocations.myTeam.noItems"
      show={{
        userRow: true,
        contactDetails: AppStore.settingIsTrue(PlatformSettingKey.showTeamContactDetails),
        assetRow: true,
      }}
    />
  )
})
