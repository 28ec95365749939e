import { ApolloProvider } from '@apollo/client/react'
import { observer } from 'mobx-react-lite'
import type { ReactNode } from 'react'
import { MessageBanners } from '#/components/classic/MessageBanners'
import { GlobalAsyncDialog } from '#/components/kit/GlobalAsyncDialog'
import { GlobalDialog } from '#/components/kit/GlobalDialog'
import { ModalPresenterProvider } from '#/foundation/hooks'
import { RouteStore } from '#/state/navigation/RouteStore'
import { AppStore } from '#/state/stores/AppStore'
import { SyncBanners } from '../sync/SyncBanners'
import { BottomAppBar } from './BottomAppBar'
import { Pages } from './Pages'
import { SnackBar } from './SnackBar'
import { StoreDialog } from './StoreDialog'
import './MainShell.css'

/** The dashboard's client for the pages and for the modals that the kit draws outside them. */
function DashboardProvider({ children }: { children?: ReactNode }) {
  return <ApolloProvider client={AppStore.graphClient!}>{children}</ApolloProvider>
}

/** The frame of the signed-in app, for as long as its tenant session lasts. */
export function MainShell() {
  return (
    <ModalPresenterProvider modalRoot={DashboardProvider}>
      <div className="main-shell">
        <Banners />
        <div className="main-shell-pages">
          <DashboardProvider>
            <Pages />
            <GlobalDialog />
            <GlobalAsyncDialog />
          </DashboardProvider>
        </div>
        <BottomAppBar />
      </div>
      <StoreDialog />
      <SnackBar />
      <Messages />
    </ModalPresenterProvider>
  )
}

const Banners = observer(function Banners() {
  return RouteStore.isOnLoginScreen ? null : <SyncBanners />
})

/** Whoever waits for an answer when the session ends takes no banner away any more. */
const Messages = observer(function Messages() {
  return <MessageBanners key={AppStore.session} />
})
