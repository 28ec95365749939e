import { IonSkeletonText } from '@ionic/react'
import { FieldRow } from './FieldRow'

/** Stands in for one labelled row while its value loads. */
export function SkeletonItem({ noLine }: { noLine?: boolean }) {
  return (
    <FieldRow noLine={noLine} className="skeleton-item">
      <IonSkeletonText animated style={{ width: '35%', height: 11 }} />
      <IonSkeletonText animated style={{ width: '90%', height: 14 }} />
    </FieldRow>
  )
}
