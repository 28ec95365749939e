import { IonContent, IonHeader, IonPage, IonSkeletonText, IonToolbar } from '@ionic/react'
import { AppLogo } from '#/components/kit/AppLogo'
import './HomeSkeleton.css'
import './MainMenu.css'

/**
 * Bar widths repeat every three rows: 60%, 65%, 70%, then 60% again, up to row 6.
 */
const rows = Array.from({ length: 7 }, (_, row) => ({ row, width: `${60 + (row % 3) * 5}%` }))

/** The main menu before it is there. */
export function HomeSkeleton() {
  return (
    <IonPage className="main-menu">
      <IonHeader className="ion-no-border">
        <IonToolbar>
          <AppLogo slot="start" className="main-menu-logo" />
        </IonToolbar>
      </IonHeader>
      <IonContent>
        {rows.map(({ row, width }) => (
          <div key={row} className="home-skeleton-row">
            <IonSkeletonText animated className="home-skeleton-icon" />
            <div style={{ width }}>
              <IonSkeletonText animated className="home-skeleton-title" />
              <IonSkeletonText animated className="home-skeleton-text" />
            </div>
          </div>
        ))}
      </IonContent>
    </IonPage>
  )
}
