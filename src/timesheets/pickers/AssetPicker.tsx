import { IonButton } from '@ionic/react'
import { useState } from 'react'
import { PickerFrame, type ViewContext } from '#/components/kit/PickerFrame'
import type { AssetEntityFragment } from '#/data/dashboard/documents'
import { t } from '#/foundation/texts/translator'
import { OtherAssetList, RecommendedAssetList } from './assetLists'

interface AssetPickerProps {
  viewContext?: ViewContext
  /** Names of records in the cache, or global ids. */
  selectedAssetCacheIds?: readonly string[]
  /** Null for none, which only a clearable picker offers. */
  onAssetSelect: (asset: AssetEntityFragment | null) => void
  onBackClick: () => void
  /** Shows a button at the end of the header. */
  onDone?: () => void
  doneText?: string
  /** Global ids; these assets come first, and all the others behind a tap. */
  recommendedAssetIds?: readonly string[]
  /** Where the daily log is off, the assets of this role alone are offered. */
  workerRoleDbId?: number | null
  isClearable?: boolean
  onSearch?: (text: string) => void
  onLoadMore?: () => void
}

const none: readonly string[] = []

/** Chooses plant, a vehicle or equipment. Several can be chosen if the caller keeps the selection. */
export function AssetPicker({
  viewContext = 'page',
  selectedAssetCacheIds = none,
  onAssetSelect,
  onBackClick,
  onDone,
  doneText = t('Done'),
  recommendedAssetIds = none,
  workerRoleDbId,
  isClearable = false,
  onSearch,
  onLoadMore,
}: AssetPickerProps) {
  const [search, setSearch] = useState('')
  const [showsOthers, setShowsOthers] = useState(false)
  const hasRecommended = recommendedAssetIds.length > 0
  const list = { search, selectedAssetCacheIds, onAssetSelect, isClearable }
  return (
    <PickerFrame
      viewContext={viewContext}
      title={t('timesheet.assetSelector.title')}
      onBack={onBackClick}
      actions={
        onDone && (
          <IonButton fill="clear" color="primary" onClick={onDone}>
            {doneText}
          </IonButton>
        )
      }
      searchPlaceholder={t('timesheet.asset.searchPlaceholder')}
      onSearch={(text) => {
        setSearch(text)
        if (text) onSearch?.(text)
      }}
    >
      {hasRecommended && (
        <RecommendedAssetList
          {...list}
          assetIds={recommendedAssetIds}
          onShowOthers={showsOthers ? undefined : () => setShowsOthers(true)}
        />
      )}
      {(!hasRecommended || showsOthers) && (
        <OtherAssetList
          {...list}
          excludedAssetIds={recommendedAssetIds}
          workerRoleDbId={workerRoleDbId}
          onLoadMore={onLoadMore}
        />
      )}
    </PickerFrame>
  )
}
