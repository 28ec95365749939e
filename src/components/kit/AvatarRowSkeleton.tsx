import { IonItem, IonSkeletonText } from '@ionic/react'

/** Stands in for a row with somebody's picture and name. */
export const AvatarRowSkeleton = ({ width = '30%' }: { width?: string }) => (
  <IonItem aria-busy="true">
    <IonSkeletonText slot="start" animated style={{ width: 38, height: 38, borderRadius: '50%' }} />
    <IonSkeletonText animated style={{ width }} />
  </IonItem>
)
