/*
 * Provides two searchable asset lists, one limited to given ids and one for the others, which may
 * be narrowed to a worker role. Each runs the same paged query with variables of its own and
 * leaves the drawing to a common `AssetList`. The selection, the search text and the switch from
 * one list to the other belong to the caller, who is told through callbacks.
 */
import { useQuery } from '@apollo/client/react'
import { IonList } from '@ionic/react'
import { ListHeader } from '#/components/kit/SectionHeader'
import type { ReactNode } from 'react'
import { FeatureFlags } from '#/state/flags/featureFlags'
import type { PagedList } from '#/util/listPaging'
import { AvatarImage } from '#/components/kit/AvatarImage'
import { ChoiceItem } from '#/components/kit/ChoiceItem'
import { LoadingScreen } from '#/components/kit/LoadingScreen'
import { PagedRows } from '#/components/kit/PagedRows'
import { ShowOthersRow } from '#/components/kit/ShowOthersRow'
import { usePagedList } from '#/components/kit/usePagedList'
import { cacheId } from '#/data/dashboard/cacheId'
import { type AssetEntityFragment, getAssets, getWorkerRoles } from '#/data/dashboard/documents'
import { t } from '#/foundation/texts/translator'

interface AssetListProps {
  search: string
  /**
   * Either form of id may stand here: an asset's `id`, or the cache id built from its `assetId`.
   */
  selectedAssetCacheIds: readonly string[]
  /**
   * Gets null when the row for no asset is tapped, which is offered only with `isClearable`.
   */
  onAssetSelect: (asset: AssetEntityFragment | null) => void
  isClearable: boolean
}

/**
 * The way to the other assets appears below the list only once there are no more recommended pages
 * to load, and only if the caller passes `onShowOthers`.
 */
export function RecommendedAssetList({
  assetIds,
  onShowOthers,
  ...props
}: AssetListProps & { assetIds: readonly string[]; onShowOthers?: () => void }) {
  const { search } = props
  const list = usePagedList(getAssets, { search, assetGlobalIds: [...assetIds] }, (data) => data.assets)
  return (
    <AssetList
      {...props}
      list={list}
      header={t('timesheet.assets.recommended')}
      emptyMessage={t('timesheet.assets.recommended.notFound')}
      footer={
        onShowOthers &&
        !list.hasMore && <ShowOthersRow text={t('timesheet.assets.other.show')} onClick={onShowOthers} />
      }
    />
  )
}

interface OtherAssetListProps extends AssetListProps {
  excludedAssetIds: readonly string[]
  workerRoleDbId?: number | null
  onLoadMore?: () => void
}

export function OtherAssetList({ workerRoleDbId, ...props }: OtherAssetListProps) {
  // The role counts only when nothing is excluded and the daily log flag is off. With no
  // exclusions, the flag off and role 7, `roleId` is 7; a single excluded id or the flag turned on
  // makes it undefined.
  const isByRole = props.excludedAssetIds.length === 0 && !FeatureFlags.appEnableDailyLog.isEnabled()
  // `||` turns false, null and 0 alike into undefined, which both skips the roles query and leaves
  // the role out of the asset query.
  const roleId = (isByRole && workerRoleDbId) || undefined
  // Which assets a role has is known from the list of roles.
  const { loading } = useQuery(getWorkerRoles, { skip: !roleId, fetchPolicy: 'cache-first' })
  // `AssetsOfRole` isn't mounted while the roles load, so its own query starts after them. A
  // skipped query isn't loading, so without a role the assets are asked for at once.
  return loading ? <LoadingScreen /> : <AssetsOfRole {...props} roleId={roleId} />
}

function AssetsOfRole({
  excludedAssetIds,
  roleId,
  onLoadMore,
  ...props
}: Omit<OtherAssetListProps, 'workerRoleDbId'> & { roleId: number | undefined }) {
  const { search } = props
  // Decides three things together: whether ids are excluded in the query, whether the list has a
  // heading, and which message stands for an empty result.
  const isRest = excludedAssetIds.length > 0
  const list = usePagedList(
    getAssets,
    { search, roleId, excludeAssetGlobalIds: isRest ? [...excludedAssetIds] : undefined },
    (data) => data.assets,
  )
  // Takes the place of the list's own `loadMore` in what `AssetList` gets, so the caller hears of
  // each further page after it has loaded. A rejected load doesn't reach `onLoadMore`.
  const loadMore = () => list.loadMore().then(onLoadMore)
  return (
    <AssetList
      {...props}
      list={{ ...list, loadMore }}
      header={isRest ? t('timesheet.assets.other') : undefined}
      emptyMessage={isRest ? t('timesheet.assets.other.notFound') : t('timesheet.asset.notFound')}
    />
  )
}

interface AssetListFrameProps extends AssetListProps {
  list: PagedList<AssetEntityFragment>
  header?: string
  emptyMessage: string
  footer?: ReactNode
}

/**
 * The row for no asset is hidden during a search, and it is the chosen one when no ids are
 * selected. The caption skips missing parts: a description "Crane" and a make "Acme" without a
 * registration number give "Crane | Acme".
 */
function AssetList(props: AssetListFrameProps) {
  const { list, header, emptyMessage, footer, search, selectedAssetCacheIds, onAssetSelect, isClearable } =
    props
  // One match in either form is enough, so the caller needn't know which of the two ids a selected
  // asset was stored under.
  const isSelected = ({ id, assetId }: AssetEntityFragment) =>
    selectedAssetCacheIds.some((each) => each === id || each === cacheId('Asset', assetId))
  return (
    <PagedRows
      list={list}
      errorMessage={t('timesheet.asset.error')}
      emptyMessage={emptyMessage}
      footer={footer}
    >
      <IonList>
        {header && <ListHeader text={header} />}
        {isClearable && !search && (
          <ChoiceItem isChosen={selectedAssetCacheIds.length === 0} onClick={() => onAssetSelect(null)}>
            {t('None')}
          </ChoiceItem>
        )}
        {list.nodes.map((asset) => (
          <ChoiceItem
            key={asset.id}
            isChosen={isSelected(asset)}
            start={<AvatarImage src={asset.image?.url} alt={asset.name ?? ''} />}
            onClick={() => onAssetSelect(asset)}
          >
            {asset.name}
            <div className="caption two-row-word-wrap">
              {[asset.description, asset.registrationNumber, asset.make].filter(Boolean).join(' | ')}
            </div>
          </ChoiceItem>
        ))}
      </IonList>
    </PagedRows>
  )
}
