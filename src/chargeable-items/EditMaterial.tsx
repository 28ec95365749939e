import { useState } from 'react'
import { EmptyStateNotice } from '#/components/classic/EmptyStateNotice'
import { FormPage } from '#/components/classic/FormPage'
import { OptionsSheet } from '#/components/classic/OptionsSheet'
import { SkeletonText } from '#/components/classic/SkeletonText'
import { useRecord } from '#/data/queryapi/fetching/useRecord'
import { getMaterialTransaction } from '#/data/queryapi/reads'
import type { MaterialTransaction } from '#/data/queryapi/records'
import { t } from '#/foundation/texts/translator'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { changeItem } from './changeItem'
import { askToDeleteItem } from './deleteChargeableItem'
import { otherDockets } from './otherDockets'
import { LegacyChargeableItemForm } from './LegacyChargeableItemForm'
import { fromLegacyItem, toLegacyItem, type LegacyChargeableItemValues } from './legacyChargeableItemValues'
import { saveLegacyItem } from './saveLegacyItem'

const close = () => RouteStore.popModal()

export function EditMaterial({ match }: RouteProps<'/material/edit/:id'>) {
  const { id } = match.params
  /** Null when it can't be read. */
  const item = useRecord(getMaterialTransaction, id)

  if (item) return <OpenMaterial item={item} />
  return (
    <FormPage title={t('ordertask.editchargeableitem')} onClose={close}>
      {item === null ? (
        <EmptyStateNotice icon="warning" primaryText={t('materials.fetch.error')} />
      ) : (
        <>
          <SkeletonText />
          <SkeletonText />
        </>
      )}
    </FormPage>
  )
}

function OpenMaterial({ item }: { item: MaterialTransaction }) {
  const [values] = useState(() => toLegacyItem(item))
  const [hasOptions, setOptions] = useState(false)

  const toFields = (values: LegacyChargeableItemValues, from: MaterialTransaction) => ({
    ...fromLegacyItem(values, otherDockets(from)),
    order: { id: item.order!.id },
  })
  const save = (changed: LegacyChargeableItemValues) =>
    saveLegacyItem('edit', () =>
      changeItem(item, toFields(changed, item), (one) => toFields(toLegacyItem(one), one)),
    )
  const remove = async () => {
    const { actionId } = RouteStore
    if ((await askToDeleteItem(item)) && RouteStore.actionId === actionId) close()
  }
  return (
    <>
      <LegacyChargeableItemForm
        title={t('ordertask.editchargeableitem')}
        action={{ icon: 'options', onClick: () => setOptions(true) }}
        item={values}
        onSubmit={save}
        onClose={close}
      />
      <OptionsSheet
        isOpen={hasOptions}
        onClose={() => setOptions(false)}
        options={[{ text: t('Delete'), name: 'delete', color: 'error', onClick: () => void remove() }]}
      />
    </>
  )
}
