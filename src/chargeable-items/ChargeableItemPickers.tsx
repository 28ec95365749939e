import { useFormikContext } from 'formik'
import { ActivityPicker } from '#/components/kit/ActivityPicker'
import { getProjectActivityIds } from '#/components/kit/recommendedActivities'
import { Sheet } from '#/components/kit/Sheet'
import { AssetPicker } from '#/timesheets/pickers/AssetPicker'
import type { ChargeableItemFormValues } from './chargeableItemValues'
import { MaterialPicker, SupplierPicker } from './RecordPicker'

export type Picker = 'material' | 'activity' | 'asset' | 'supplier'

interface ChargeableItemPickersProps {
  isOpen: boolean
  /** It stays while the sheet slides away. */
  picker: Picker | undefined
  projectId?: string | null
  onClose: () => void
}

export function ChargeableItemPickers({ isOpen, picker, projectId, onClose }: ChargeableItemPickersProps) {
  const { values, setValues } = useFormikContext<ChargeableItemFormValues>()
  const choose = (choice: Partial<ChargeableItemFormValues>) => {
    void setValues((before) => ({ ...before, ...choice }))
    onClose()
  }
  return (
    <Sheet isOpen={isOpen} onClose={onClose}>
      {picker === 'material' && (
        <MaterialPicker
          selectedId={values.material.id}
          onBack={onClose}
          onSelect={(material) => choose({ material, rate: material.rate })}
        />
      )}
      {picker === 'activity' && (
        <ActivityPicker
          viewContext="modal"
          selectedActivityIdOrDbId={values.activity?.id}
          recommendedActivityIds={projectId ? getProjectActivityIds(projectId) : undefined}
          onBack={onClose}
          onSelect={({ id, name }) => choose({ activity: { id, name } })}
        />
      )}
      {picker === 'asset' && (
        <AssetPicker
          viewContext="modal"
          isClearable
          selectedAssetCacheIds={values.asset ? [values.asset.id] : []}
          onBackClick={onClose}
          onAssetSelect={(asset) => choose({ asset })}
        />
      )}
      {picker === 'supplier' && (
        <SupplierPicker
          selectedId={values.supplier?.id}
          onBack={onClose}
          onClear={() => choose({ supplier: null })}
          onSelect={({ id, name }) => choose({ supplier: { id, name } })}
        />
      )}
    </Sheet>
  )
}
