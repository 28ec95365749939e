/*
 * Looks up records by a search text and gives them the one shape that the older form's lists take.
 * The id becomes a string in `value`, which `fromLegacyItem` later turns back into a number for
 * materials, assets and suppliers.
 */
import type { SelectableItem } from '#/components/classic/lists/SelectableItem'
import { dropahead } from '#/data/queryapi/autocomplete/dropahead'
import { getMaterialList, getProjectWorkItems, getSupplierList } from '#/data/queryapi/reads'
import type { EntityId } from '#/data/queryapi/stores/entityTypes'
import { PlatformSettingKey } from '#/state/settings/platformSettings'
import { AppStore } from '#/state/stores/AppStore'

/** What the older form offers for a search text; nothing when it can't be had. */

export async function findMaterials(name: string): Promise<SelectableItem[]> {
  // With the setting on, a rate of 2.1 is shown as "$2.1" and a missing one as "$0"; otherwise
  // there is no second text.
  const hasRate = AppStore.settingIsTrue(PlatformSettingKey.showChargeableItemRate)
  const materials = (await getMaterialList({ name })) ?? []
  return materials.map((material) => ({
    value: String(material.id),
    primary: material.name,
    secondary: hasRate ? `$${material.rate ?? 0}` : undefined,
  }))
}

export async function findAssets(query: string): Promise<SelectableItem[]> {
  const assets = await dropahead({ type: 'asset', query })
  return assets.map(({ value, label }) => ({ value: String(value), primary: label }))
}

export async function findSuppliers(name: string): Promise<SelectableItem[]> {
  // A read that gives nothing becomes an empty list, so callers can always map the result.
  const suppliers = (await getSupplierList({ name })) ?? []
  return suppliers.map(({ id, name: label }) => ({ value: String(id), primary: label }))
}

export async function findWorkItems(search: string, projectId: EntityId): Promise<SelectableItem[]> {
  // A work item without a code gets an empty `primary`; its label is still in `secondary`.
  const rows = (await getProjectWorkItems({ search, projectId })) ?? []
  return rows.map(({ work_item: { id, code, label } }) => ({
    value: String(id),
    primary: code ?? '',
    secondary: label,
  }))
}
