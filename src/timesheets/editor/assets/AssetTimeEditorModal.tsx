/*
 * Adds or changes one asset time in two steps that share a local copy: the asset picker, then the
 * form. A new one begins in the picker, an existing one in the form, from where the picker can be
 * reached again. The copy goes to `onSave` when it is applied, and closing drops it.
 */
import { useState } from 'react'
import type { AssetTimeFragment } from '#/data/dashboard/documents'
import { AssetPicker } from '../../pickers/AssetPicker'
import { AssetTimeForm } from './AssetTimeForm'
import type { AssetTimeSectionProps } from './AssetTimeSection'

interface AssetTimeEditorModalProps extends Pick<AssetTimeSectionProps, 'timesheet' | 'recommendedAssetIds'> {
  workerRoleDbId?: number
  /** None for a new one. */
  editAssetTime?: AssetTimeFragment
  /**
   * Gets the edited copy, while `onDelete` gets the asset time as it was handed in.
   */
  onSave: (assetTime: AssetTimeFragment) => void
  onDelete: (assetTime: AssetTimeFragment) => void
  closeModal: () => void
}

/** It gets its ids when it is added to the timesheet. */
const newAssetTime: AssetTimeFragment = {
  __typename: 'TimesheetAssetTime',
  id: '',
  timesheetTimeId: null,
  useTimesheetTime: true,
  startAt: null,
  endAt: null,
  asset: null,
}

/** First the asset, then for how long it was used. A copy until it is applied. */
export function AssetTimeEditorModal(props: AssetTimeEditorModalProps) {
  const { timesheet, workerRoleDbId, recommendedAssetIds, editAssetTime, onSave, onDelete, closeModal } =
    props
  // `newAssetTime` can be shared between openings because `change` spreads into a new object and
  // leaves the constant as it is.
  const [assetTime, setAssetTime] = useState(editAssetTime ?? newAssetTime)
  const [isChoosing, setChoosing] = useState(!editAssetTime)
  // Decides where going back from the picker leads: to the form if there is an asset, otherwise
  // out of the modal.
  const { asset } = assetTime
  const change = (fields: Partial<AssetTimeFragment>) => setAssetTime((former) => ({ ...former, ...fields }))

  if (isChoosing)
    return (
      <AssetPicker
        viewContext="modal"
        workerRoleDbId={workerRoleDbId}
        recommendedAssetIds={recommendedAssetIds}
        selectedAssetCacheIds={asset ? [asset.id] : []}
        onBackClick={() => (asset ? setChoosing(false) : closeModal())}
        onAssetSelect={(chosen) => {
          // An empty choice changes nothing and leaves the picker open.
          if (!chosen) return
          // Just these four fields are taken over, so nothing else of the picker's asset gets into
          // the copy.
          const { __typename, id, assetId, name } = chosen
          change({ asset: { __typename, id, assetId, name } })
          setChoosing(false)
        }}
      />
    )
  return (
    <AssetTimeForm
      timesheet={timesheet}
      assetTime={assetTime}
      onAssetSelect={() => setChoosing(true)}
      onDetailsChange={change}
      onSave={() => onSave(assetTime)}
      onDelete={editAssetTime && (() => onDelete(editAssetTime))}
      onClose={closeModal}
    />
  )
}
