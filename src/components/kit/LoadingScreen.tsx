import { IonItem, IonList, IonSkeletonText } from '@ionic/react'
import { listSkeletonRows } from '#/util/listPaging'

/** Stands in for a list while it loads. */
export function LoadingScreen() {
  return (
    <IonList data-testid="loading-screen" aria-busy="true">
      {Array.from({ length: listSkeletonRows }, (_, row) => (
        <IonItem key={row}>
          <IonSkeletonText animated style={{ width: `${60 + 5 * (row % 3)}%` }} />
        </IonItem>
      ))}
    </IonList>
  )
}
