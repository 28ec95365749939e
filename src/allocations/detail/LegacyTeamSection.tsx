import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { AllocationCardList } from '#/components/classic/cards/AllocationCardList'
import { getAllocationMyTeam } from '#/data/queryapi/reads'
import type { CrewAllocation } from '#/data/queryapi/records'
import { PlatformSettingKey } from '#/state/settings/platformSettings'
import { AppStore } from '#/state/stores/AppStore'

/** Who else works on the shift. */
export const LegacyTeamSection = observer(function LegacyTeamSection({
  allocationId,
}: {
  allocationId: number
}) {
  const [crew, setCrew] = useState<CrewAllocation | null>()
  useEffect(() => {
    let isCurrent = true
    void getAllocationMyTeam(allocationId).then((found) => isCurrent && setCrew(found))
    return () => {
      isCurrent = false
    }
  }, [allocationId])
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
