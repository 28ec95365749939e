import { IonButton, IonButtons, IonContent, IonHeader, IonIcon, IonPage, IonToolbar } from '@ionic/react'
import { searchOutline } from 'ionicons/icons'
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { MenuItemList } from '#/components/classic/MenuItemList'
import { AppLogo } from '#/components/kit/AppLogo'
import { EmptyListMessage } from '#/components/kit/EmptyListMessage'
import { t } from '#/foundation/texts/translator'
import { ReleaseBanner } from '#/home/ReleaseBanner'
import { useMyDayStatusBar } from '#/home/useMyDayStatusBar'
import { RouteStore } from '#/state/navigation/RouteStore'
import { AppStore } from '#/state/stores/AppStore'
import { GlobalSearchBar } from './GlobalSearchBar'
import { GlobalSearchSheet } from './GlobalSearchSheet'
import { mainMenuEntries } from './menuEntries'
import { getSystemMessageList } from './systemMessages'
import { useGlobalSearch } from './useGlobalSearch'
import { UserAvatar } from '#/components/kit/UserAvatar'
import './MainMenu.css'

/** The areas of the app, for tenants whose home is not My Day. */
export const MainMenu = observer(function MainMenu() {
  const search = useGlobalSearch()
  useMyDayStatusBar(false)
  useEffect(() => void getSystemMessageList(), [])

  return (
    <IonPage className="main-menu">
      <IonHeader className="ion-no-border">
        <ReleaseBanner />
        <IonToolbar>
          <AppLogo slot="start" className="main-menu-logo" />
          <IonButtons slot="end" className={search.isOpen ? 'main-menu-buttons away' : 'main-menu-buttons'}>
            <IonButton aria-label={t('Search')} data-testid="search-icon-button" onClick={search.open}>
              <IonIcon slot="icon-only" icon={searchOutline} />
            </IonButton>
            <IonButton aria-label={t('menu.profile')} onClick={() => RouteStore.push('/profile')}>
              <UserAvatar />
            </IonButton>
          </IonButtons>
          <GlobalSearchBar search={search} />
        </IonToolbar>
      </IonHeader>
      <IonContent>
        <GlobalSearchSheet search={search}>
          <EmptyListMessage message={t('update.cancel')} />
        </GlobalSearchSheet>
        {AppStore.systemMessages.map((message) => (
          <p key={message} className="main-menu-message">
            {message}
          </p>
        ))}
        <MenuItemList menuItems={mainMenuEntries()} />
      </IonContent>
    </IonPage>
  )
})
