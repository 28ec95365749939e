import { IonRefresher, IonRefresherContent } from '@ionic/react'
import type { ComponentProps } from 'react'

/** Asks for the day again when its list is pulled down at the top. */
export const PullToRefresh = (refresher: ComponentProps<typeof IonRefresher>) => (
  <IonRefresher
    {...refresher}
    slot="fixed"
    className="my-day-refresher"
    pullFactor={0.5}
    pullMin={100}
    pullMax={200}
  >
    <IonRefresherContent />
  </IonRefresher>
)
