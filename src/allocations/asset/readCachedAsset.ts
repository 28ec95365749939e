import { cacheId } from '#/data/dashboard/cacheId'
import { dashboardCache } from '#/data/dashboard/dashboardCache'
import { fragments, type AssetEntityFragment } from '#/data/dashboard/documents'

/** An asset as the pages that name it have fetched it, by its database id. */
export const readCachedAsset = (assetId: number): AssetEntityFragment | null =>
  dashboardCache().readFragment({
    id: cacheId('Asset', assetId),
    fragment: fragments.assetEntity,
    fragmentName: 'assetEntity',
  })
