import {
  IonButton,
  IonButtons,
  IonContent,
  IonHeader,
  IonIcon,
  IonPage,
  IonTitle,
  IonToolbar,
} from '@ionic/react'
import { chevronBack } from 'ionicons/icons'
import { observer } from 'mobx-react-lite'
import { MenuItemList } from '#/components/classic/MenuItemList'
import { t } from '#/foundation/texts/translator'
import { RouteStore } from '../navigation/RouteStore'
import { secondaryMenuEntries } from './menuEntries'
import './MainMenu.css'

/** The areas that My Day does not cover. */
export const SecondaryMenu = observer(function SecondaryMenu() {
  return (
    <IonPage className="main-menu">
      <IonHeader className="ion-no-border">
        <IonToolbar>
          <IonButtons slot="start">
            <IonButton aria-label={t('error.back')} onClick={() => RouteStore.pop()}>
              <IonIcon slot="icon-only" icon={chevronBack} />
            </IonButton>
          </IonButtons>
          <IonTitle>{t('menu.title')}</IonTitle>
        </IonToolbar>
      </IonHeader>
      <IonContent>
        <MenuItemList menuItems={secondaryMenuEntries()} />
      </IonContent>
    </IonPage>
  )
})
