import { IonRefresher, IonRefresherContent } from '@ionic/react'
import type { ComponentProps } from 'react'

interface RefresherProps extends Omit<ComponentProps<typeof IonRefresher>, 'onIonRefresh'> {
  onRefresh: () => Promise<unknown>
}

/** Inside the page's content: pulled down, it runs the refresh and goes when that has ended, well or not. */
export const Refresher = ({ onRefresh, ...refresher }: RefresherProps) => (
  <IonRefresher
    {...refresher}
    slot="fixed"
    onIonRefresh={({ target }) =>
      void onRefresh()
        .catch((error: unknown) => console.error('[gt]: The page could not be refreshed:', error))
        .finally(() => target.complete())
    }
  >
    <IonRefresherContent />
  </IonRefresher>
)
