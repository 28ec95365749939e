import { IonContent, IonHeader, IonPage, IonTitle, IonToolbar } from '@ionic/react'
import { observer } from 'mobx-react-lite'
import { MenuItemList } from '#/components/classic/MenuItemList'
import { BackButton } from '#/components/kit/BackButton'
import { t } from '#/foundation/texts/translator'
import { secondaryMenuEntries } from './menuEntries'
import './MainMenu.css'

/** The areas that My Day does not cover. */
export const SecondaryMenu = observer(function SecondaryMenu() {
  return (
    <IonPage className="main-menu">
      <IonHeader className="ion-no-border">
        <IonToolbar>
          <BackButton />
          <IonTitle>{t('menu.title')}</IonTitle>
        </IonToolbar>
      </IonHeader>
      <IonContent>
        <MenuItemList menuItems={secondaryMenuEntries()} />
      </IonContent>
    </IonPage>
  )
})
