import { useEffect } from 'react'
import { CheckboxList } from '#/components/classic/CheckboxList'
import { allRowsLimit } from '#/data/queryapi/fetching/ListQueryParams'
import { useLazyFetch } from '#/data/queryapi/fetching/useLazyFetch'
import { getAllowanceList } from '#/data/queryapi/reads'
import type { FormPart } from './formProps'

export function AllowanceChoices({ values: { allowances }, change, track }: FormPart) {
  const [load, { data, isLoading }] = useLazyFetch(getAllowanceList)
  useEffect(() => void load({ orderBySortOrder: true, limit: allRowsLimit }), [load])
  return (
    <CheckboxList
      items={data.map(({ id, name }) => ({ value: id, text: name, isChecked: allowances.includes(id) }))}
      loadingRowsCount={isLoading ? 3 : 0}
      checkedValuesAdded={({ value }) => {
        track('Add Allowance')
        change({ allowances: [...allowances, value] })
      }}
      checkedValuesRemoved={({ value }) => {
        track('Delete Allowance')
        change({ allowances: allowances.filter((id) => id !== value) })
      }}
    />
  )
}

interface AssetChoicesProps extends FormPart {
  assets: readonly { id: number; name: string }[]
}

/** One of those that came with the shift. */
export const AssetChoices = ({ values, change, assets }: AssetChoicesProps) => (
  <CheckboxList
    items={assets.map(({ id, name }) => ({
      value: id,
      text: name,
      isChecked: values.assets.some((asset) => Number(asset.id) === id),
    }))}
    checkedValuesAdded={({ value }) => change({ assets: [{ id: value }] })}
    checkedValuesRemoved={() => change({ assets: [] })}
  />
)
