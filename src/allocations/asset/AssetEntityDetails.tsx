import { construct } from 'ionicons/icons'
import { AvatarImage } from '#/components/kit/AvatarImage'
import { Page } from '#/components/kit/Page'
import { ReadOnlyRows } from '#/components/kit/ReadOnlyRows'
import { whyMissing } from '#/data/reading/whyMissing'
import { t } from '#/foundation/texts/translator'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { decodeGlobalId } from '#/util/globalId'
import { assetRows } from './assetRows'
import { readCachedAsset } from './readCachedAsset'
import './AssetEntityDetails.css'

/** What there is to know of an asset, as the page that led here has fetched it. */
export function AssetEntityDetails({ match }: RouteProps<'/assets/:id'>) {
  const id = decodeGlobalId(match.params.id)
  const asset = id ? readCachedAsset(id) : null
  return (
    <Page
      title={asset?.name ?? ''}
      missing={!asset && whyMissing('LooksLikeSomething')}
      className="ion-padding"
    >
      {asset && (
        <>
          <AvatarImage src={asset.image?.url} alt="" icon={construct} className="asset-entity-picture" />
          <ReadOnlyRows header={t('asset.details')} rows={assetRows(asset)} />
        </>
      )}
    </Page>
  )
}
