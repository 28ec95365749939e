import type { OperationVariables, TypedDocumentNode } from '@apollo/client'
import { IonItem, IonLabel, IonList } from '@ionic/react'
import { useState } from 'react'
import { PagedRows } from '#/components/kit/PagedRows'
import { PickerFrame } from '#/components/kit/PickerFrame'
import { usePagedList } from '#/components/kit/usePagedList'
import {
  getMaterials,
  getSuppliers,
  type GetMaterialsQuery,
  type GetSuppliersQuery,
  type MaterialEntityFragment,
  type SupplierEntityFragment,
} from '#/data/dashboard/documents'
import { t } from '#/foundation/texts/translator'

interface Kind<Data, Row> {
  query: TypedDocumentNode<Data, { search?: string | null } & OperationVariables>
  toConnection: (data: Data) => {
    edges: readonly { node: Row }[]
    pageInfo: { hasNextPage: boolean; endCursor: string | null }
  } | null
  /** Begins the keys of its texts. */
  texts: string
}

interface RecordPickerProps<Row> {
  selectedId?: string | null
  onSelect: (row: Row) => void
  onBack: () => void
  /** Offers to choose none. */
  onClear?: () => void
}

/** The inside of a sheet that chooses one record by its name. */
const recordPicker = <Data, Row extends { id: string; name: string | null }>(kind: Kind<Data, Row>) =>
  function RecordPicker({ selectedId, onSelect, onBack, onClear }: RecordPickerProps<Row>) {
    const [search, setSearch] = useState('')
    const list = usePagedList(kind.query, { search }, kind.toConnection)
    const row = (key: string, name: string | null, isSelected: boolean, choose: () => void) => (
      <IonItem
        key={key}
        button
        detail={false}
        className={isSelected ? 'selected' : undefined}
        onClick={choose}
      >
        <IonLabel>{name}</IonLabel>
      </IonItem>
    )
    return (
      <PickerFrame
        viewContext="modal"
        title={t(`${kind.texts}.select.title`)}
        onBack={onBack}
        searchPlaceholder={t(`${kind.texts}.search.placeholder`)}
        onSearch={setSearch}
      >
        <PagedRows
          list={list}
          errorMessage={t(`${kind.texts}.fetch.error`)}
          emptyMessage={t(`${kind.texts}.fetch.none`)}
        >
          <IonList>
            {onClear && !search && row('', t('None'), !selectedId, onClear)}
            {list.nodes.map((each) => row(each.id, each.name, each.id === selectedId, () => onSelect(each)))}
          </IonList>
        </PagedRows>
      </PickerFrame>
    )
  }

export const MaterialPicker = recordPicker<GetMaterialsQuery, MaterialEntityFragment>({
  query: getMaterials,
  toConnection: (data) => data.materials,
  texts: 'materials',
})

export const SupplierPicker = recordPicker<GetSuppliersQuery, SupplierEntityFragment>({
  query: getSuppliers,
  toConnection: (data) => data.supplierSummaries,
  texts: 'suppliers',
})
