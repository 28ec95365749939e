import { IonRefresher, IonRefresherContent } from '@ionic/react'

/** Inside the page's content: pulled down, it runs the refresh and goes when that has ended, well or not. */
export function Refresher({ onRefresh }: { onRefresh: () => Promise<unknown> }) {
  return (
    <IonRefresher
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
}
