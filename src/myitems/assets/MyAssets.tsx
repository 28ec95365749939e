/*
 * Lists the assets on a searchable page, where a card leads to the asset's details.
 * SearchableListPage does the reading and searching with getAssetList, and toCard lays out each
 * record. A button for the QR scanner stands in the app bar when its flag is on and the device is
 * not an iOS one.
 */
import type { FullCard } from '#/components/classic/cards/CardItem'
import { IconButton } from '#/components/classic/IconButton'
import { SearchableListPage } from '#/components/classic/lists/SearchableListPage'
import { getAssetList } from '#/data/queryapi/reads/things'
import type { Asset } from '#/data/queryapi/records'
import { t } from '#/foundation/texts/translator'
import { FeatureFlags } from '#/state/flags/featureFlags'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { AppStore } from '#/state/stores/AppStore'
import { useListAnalytics } from '../useListAnalytics'

export function MyAssets({ match }: RouteProps<'/myitems/assets/:search?'>) {
  const trackSearch = useListAnalytics('Assets')
  // The web view of iOS gives no camera to a page.
  const canScan =
    FeatureFlags.myItemsEnableMyAssetsQrScanner.isEnabled() && AppStore.device.platform !== 'iOS'
  return (
    <SearchableListPage
      title="myitems.menu.myassets"
      store="assets"
      icon="asset"
      searchRoute="/myitems/assets/:search?"
      match={match}
      action={getAssetList}
      onSearchFinish={trackSearch}
      layoutGenerator={toCard}
      appBarButtons={
        canScan && (
          <IconButton name="qrCode" label={t('scanner.title')} onClick={() => RouteStore.push('/scanner')} />
        )
      }
    />
  )
}

/**
 * The name must be a string, since its first letter goes with the thumbnail. Make and model are
 * joined only where present: A and B give 'A / B', B alone gives 'B' without a stray slash.
 */
const toCard = ({ id, name, thumbnail, description, properties, registration_number }: Asset): FullCard => ({
  rows: [
    { text: <b>{name}</b>, thumbnail: { imageUrl: thumbnail, text: name.charAt(0) } },
    { text: description },
    { text: [properties?.make, properties?.model].filter(Boolean).join(' / ') },
    { text: registration_number },
  ],
  // 'details' must stay the name of a tab in AssetDetails. The search is left out, so the asset
  // opens without one.
  onClick: () => RouteStore.push('/myitems/asset/:id/:tab/:search?', { id, tab: 'details' }),
})
