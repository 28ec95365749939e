import type { ReadOnlyRow } from '#/components/kit/ReadOnlyRows'
import type { AssetEntityFragment } from '#/data/dashboard/documents'
import { t } from '#/foundation/texts/translator'

/** What is known of an asset; what isn't has no row. */
export function assetRows(asset: AssetEntityFragment): ReadOnlyRow[] {
  const { make, model, year, usage, suppliers } = asset
  const type = make && model ? 'asset.makeModel' : make ? 'asset.make' : 'asset.model'
  const rows: [label: string, value: string | number | null | undefined][] = [
    ['asset.name', asset.name],
    ['asset.description', asset.description],
    [type, [make, model].filter(Boolean).join(' / ')],
    ['asset.year', year],
    ['asset.registration_number', asset.registrationNumber],
    ['asset.number_reading', usage],
    ['asset.serialNumber', asset.serialNumber],
    ['asset.suppliers', suppliers?.map(({ name }) => name).join(', ')],
  ]
  return rows.flatMap(([label, value]) => {
    const text = String(value ?? '')
    return text ? { label: t(label), value: text } : []
  })
}
