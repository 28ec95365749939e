/*
 * Reads one asset by the id in the route and shows its details card, or a failure notice with a
 * retry. Until the record arrives the card is given undefined and draws a skeleton.
 */
import { observer } from 'mobx-react-lite'
import { FailedList } from '#/components/classic/lists/FailedList'
import { Screen } from '#/components/classic/Screen'
import { getAsset } from '#/data/queryapi/reads/things'
import { t } from '#/foundation/texts/translator'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { useObservedRecord } from '../useObservedRecord'
import { AssetDetailsCard } from './AssetDetailsCard'

type AllocationAssetRoute = RouteProps<'/allocation/:alloc_id/asset/:id'>

/** An asset that goes with a shift. */
export const AllocationAssets = observer(function AllocationAssets({ match }: AllocationAssetRoute) {
  const { id } = match.params
  const { record: asset, hasFailed, retry } = useObservedRecord('assets', id, getAsset)
  // The title is made from the id and not from the record, so it stands while the asset loads and
  // also when reading it fails.
  return (
    <Screen rawTitle={t('myitems.assets.detailTitle', id)}>
      <Screen.Content>
        {hasFailed ? <FailedList onRetry={retry} /> : <AssetDetailsCard asset={asset} />}
      </Screen.Content>
    </Screen>
  )
})
