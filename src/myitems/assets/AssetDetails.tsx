/*
 * Shows one asset in four tabs. The asset record is read once for the screen and feeds the details
 * tab, while documents, forms and allocations are read by their own tabs from the asset's id. The
 * search text comes from the screen, and the form filter is kept here and passed down with its
 * setter.
 */
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import type { FilterValues } from '#/components/classic/filterFields'
import { getAssetFormResultsList } from '#/data/queryapi/reads/forms'
import { getAsset } from '#/data/queryapi/reads/things'
import { t } from '#/foundation/texts/translator'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { TabbedScreen } from '#/components/classic/TabbedScreen'
import { useKeptState } from '#/state/navigation/useKeptState'
import { formResultsTab } from '../formResultsTab'
import { useObservedRecord } from '../useObservedRecord'
import { AssetAllocationsTab } from './AssetAllocationsTab'
import { AssetDetailsCard } from './AssetDetailsCard'
import { AssetDocumentsTab } from './AssetDocumentsTab'

type AssetRoute = RouteProps<'/myitems/asset/:id/:tab/:search?'>

/** One asset: what it is, its papers, and who works with it. */
export const AssetDetails = observer(function AssetDetails({ match }: AssetRoute) {
  const { id } = match.params
  const { record: asset, hasFailed, retry } = useObservedRecord('assets', id, getAsset)
  // The id is part of the key, so each asset has a filter of its own.
  const [filter, setFilter] = useKeptState<FilterValues>(`AssetDetails ${id}`, {})
  // With no dependencies this counts once per mount, not on every change of tab or filter.
  useEffect(() => LegacyAnalytics.track('Assets', 'Details', 'Opened'), [])
  return (
    <TabbedScreen
      title={t('myitems.assets.detailTitle', id)}
      match={match}
      takesSearchAlong
      hasFailed={hasFailed}
      onRetry={retry}
      tabs={{
        details: { label: 'Details', content: () => <AssetDetailsCard asset={asset} /> },
        documents: {
          label: 'Documents',
          // While the user types, the old search text still stands; isTyping makes the list show
          // as loading until the new one comes.
          searched: (search, isTyping) => (
            <AssetDocumentsTab assetId={id} search={search} isLoading={isTyping} />
          ),
        },
        forms: formResultsTab({
          type: 'asset',
          owner: { assetId: id },
          filter,
          read: getAssetFormResultsList,
          onFilter: setFilter,
        }),
        allocations: { label: 'Allocations', content: () => <AssetAllocationsTab assetId={id} /> },
      }}
    />
  )
})
