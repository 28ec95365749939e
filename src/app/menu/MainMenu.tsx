/*
 * Draws the home page with its toolbar, search, system messages and list of areas. As an observer
 * it is drawn again when observable state read here changes, and the entries are built anew on
 * every drawing. The messages take a detour: the fetch writes them to AppStore, and the page reads
 * them from there.
 */
import { IonButton, IonButtons, IonContent, IonHeader, IonIcon, IonPage, IonToolbar } from '@ionic/react'
import { searchOutline } from 'ionicons/icons'
import { observer } from 'mobx-react-lite'
import { MenuItemList } from '#/components/classic/MenuItemList'
import { AppLogo } from '#/components/kit/AppLogo'
import { useRecord } from '#/data/queryapi/fetching/useRecord'
import { t } from '#/foundation/texts/translator'
import { ReleaseBanner } from '#/home/ReleaseBanner'
import { GlobalSearchBar } from '#/home/search/GlobalSearchBar'
import { GlobalSearchSheet } from '#/home/search/GlobalSearchSheet'
import { useGlobalSearch } from '#/home/search/useGlobalSearch'
import { useMyDayStatusBar } from '#/home/useMyDayStatusBar'
import { RouteStore } from '#/state/navigation/RouteStore'
import { AppStore } from '#/state/stores/AppStore'
import { mainMenuEntries } from './menuEntries'
import { getSystemMessageList } from './systemMessages'
import { UserAvatar } from '#/components/kit/UserAvatar'
import './MainMenu.css'

/** The areas of the app, for tenants whose home is not My Day. */
export const MainMenu = observer(function MainMenu() {
  // One search state for the button, the bar and the sheet: the button opens it, and the other two
  // follow its isOpen.
  const search = useGlobalSearch()
  useMyDayStatusBar(false)
  // The result is not used here. A read that fails or happens offline gives null and leaves
  // AppStore.systemMessages as it was.
  useRecord(getSystemMessageList, 'messages')

  // The text of a message is also its key, so two equal messages would share one.
  return (
    <IonPage className="main-menu">
      <IonHeader className="ion-no-border">
        <ReleaseBanner />
        <IonToolbar>
          <AppLogo slot="start" className="main-menu-logo" />
          <IonButtons slot="end">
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
        <GlobalSearchSheet search={search} />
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
