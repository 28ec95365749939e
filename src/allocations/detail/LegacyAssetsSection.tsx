import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import type { CardItem, CardRows } from '#/components/classic/cards/CardItem'
import { makeTimeRangeRow } from '#/components/classic/cards/cardRows'
import { GroupedCardList } from '#/components/classic/cards/GroupedCardList'
import { TabBar } from '#/components/classic/TabBar'
import { useLazyFetch } from '#/data/queryapi/fetching/useLazyFetch'
import { getAllocationAssetList, getTeamAllocationAssetList } from '#/data/queryapi/reads'
import type { AllocationAsset, LegacyAllocation } from '#/data/queryapi/records'
import { t } from '#/foundation/texts/translator'
import { OfflineStore } from '#/offline/OfflineStore'
import { AnalyticsTracker } from '#/state/analytics/AnalyticsTracker'
import { getHashRoute } from '#/state/navigation/hashPath'
import type { InCrewMode } from './InCrewMode'

type Tab = 'mine' | 'all'
type UsedAsset = Pick<AllocationAsset, 'asset' | 'asset_attachments'>

/** What the worker uses on the shift, or the whole crew. */
export const LegacyAssetsSection = observer(function LegacyAssetsSection({
  allocation,
  isCrewAllocation,
}: InCrewMode) {
  const [tab, setTab] = useState<Tab>('mine')
  const [load, { data, isLoading }] = useLazyFetch(
    isCrewAllocation ? getTeamAllocationAssetList : getAllocationAssetList,
  )
  const { id, date, my_assets } = allocation
  const change = (next: Tab) => {
    AnalyticsTracker.track('SelectTab', { name: next, path: getHashRoute(), parent: 'asset' })
    if (next === 'all') void load({ allocation_id: id, date })
    setTab(next)
  }
  const isMine = tab === 'mine'
  const cards = isMine
    ? my_assets.map((used) => toCard(id, String(used.asset.id), used as unknown as UsedAsset, []))
    : data.map((used) => toCard(id, used.id, used, rowsOfUse(used)))
  return (
    <>
      <TabBar<Tab>
        tabs={[
          { value: 'mine', label: t('assets.myassets') },
          { value: 'all', label: t('assets.allassets'), isDisabled: OfflineStore.isOffline },
        ]}
        selected={tab}
        onChange={change}
        fullWidth
      />
      <GroupedCardList cards={cards} isLoading={!isMine && isLoading} loadingIcon="asset" />
    </>
  )
})

function rowsOfUse({ allocation }: AllocationAsset): CardRows {
  return [
    makeTimeRangeRow(
      () => allocation.start_time,
      () => allocation.end_time,
      'ShiftDuration',
    ),
    { label: 'Task', text: allocation.order_task?.task?.name, icon: 'task' },
    { label: 'Worker', text: allocation.user?.full_name, icon: 'user' },
  ]
}

function toCard(
  alloc_id: LegacyAllocation['id'],
  key: string,
  { asset, asset_attachments }: UsedAsset,
  [time, ...others]: CardRows,
): CardItem {
  const attachments = (asset_attachments ?? []).map(({ name }) => ({ label: 'Attachment', text: name }))
  return {
    key,
    rows: [time, { label: 'Asset', text: asset.name, icon: 'asset' }, ...others, ...attachments],
    onClick: { location: '/allocation/:alloc_id/asset/:id', params: { alloc_id, id: asset.id } },
  }
}
