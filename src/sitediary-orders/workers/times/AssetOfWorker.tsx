import { useState } from 'react'
import { GlobalButton } from '#/components/classic/GlobalButton'
import { InputFrame } from '#/components/classic/inputs/InputFrame'
import { Typography } from '#/components/classic/Typography'
import { Sheet } from '#/components/kit/Sheet'
import { SwipeToDelete } from '#/components/kit/swipe/SwipeToDelete'
import { t } from '#/foundation/texts/translator'
import { AssetPicker } from '#/timesheets/pickers/AssetPicker'
import { encodeGlobalId } from '#/util/globalId'
import type { OrderTaskStore } from '../../models/OrderTaskStore'
import type { TimeBlock } from '../../models/TimeBlock'
import { trackSiteDiaryEvent } from '../../parts/trackSiteDiaryEvent'

interface AssetOfWorkerProps {
  block: TimeBlock
  orderTask: OrderTaskStore
}

/** The machine that the worker drove, where the work can't be done without one. */
export function AssetOfWorker({ block, orderTask: { orderTask, timeBlockStore } }: AssetOfWorkerProps) {
  const [isChoosing, setChoosing] = useState(false)
  const { asset } = block
  const globalId = asset && encodeGlobalId('Asset', asset.id)
  return (
    <>
      {asset ? (
        <SwipeToDelete
          autoClose
          tutorialID="site-diary-asset"
          onDelete={() => timeBlockStore.updateAsset(block, null)}
        >
          <InputFrame
            isPicker
            label="Asset"
            controlIcon="dropDown"
            onFocusChange={(isFocused) => isFocused && setChoosing(true)}
          >
            <Typography noWrap>{asset.name}</Typography>
          </InputFrame>
        </SwipeToDelete>
      ) : (
        <GlobalButton
          buttonText={t('siteDiary.addAsset')}
          variant="ghost"
          onClick={() => setChoosing(true)}
        />
      )}
      <Sheet isOpen={isChoosing} onClose={() => setChoosing(false)}>
        <AssetPicker
          viewContext="modal"
          workerRoleDbId={orderTask.task.id}
          selectedAssetCacheIds={globalId ? [globalId] : []}
          onBackClick={() => setChoosing(false)}
          onSearch={() => trackSiteDiaryEvent('Asset', 'Searched')}
          onLoadMore={() => trackSiteDiaryEvent('Asset', 'Load More On Scroll')}
          onAssetSelect={(chosen) => {
            if (!chosen) return
            const { assetId, name, image } = chosen
            timeBlockStore.updateAsset(block, {
              id: Number(assetId),
              name: name ?? '',
              profile_image: image?.url ?? null,
            })
            trackSiteDiaryEvent('Asset', 'Add')
            setChoosing(false)
          }}
        />
      </Sheet>
    </>
  )
}
