import { IonList } from '@ionic/react'
import { ItemField } from './ItemField'
import { SectionHeader } from './SectionHeader'

export interface ReadOnlyRow {
  label?: string
  value?: string | null
}

/** A bordered card of values that can't be changed. */
export function ReadOnlyRows({ header, rows }: { header?: string; rows: readonly ReadOnlyRow[] }) {
  return (
    <>
      {header && <SectionHeader text={header} />}
      <IonList className="card-list">
        {rows.map((row, index) => (
          <ItemField key={index} {...row} readonly noLine={index === rows.length - 1} />
        ))}
      </IonList>
    </>
  )
}
