import type { OperationVariables, TypedDocumentNode } from '@apollo/client'
import { IonList } from '@ionic/react'
import { useState } from 'react'
import { ChoiceItem } from '#/components/kit/ChoiceItem'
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
            {onClear && !search && (
              <ChoiceItem isChosen={!selectedId} onClick={onClear}>
                {t('None')}
              </ChoiceItem>
            )}
            {list.nodes.map((row) => (
              <ChoiceItem key={row.id} isChosen={row.id === selectedId} onClick={() => onSelect(row)}>
                {row.name}
              </ChoiceItem>
            ))}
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
