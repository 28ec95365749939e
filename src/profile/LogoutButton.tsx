import { IonButton, IonIcon } from '@ionic/react'
import { observer } from 'mobx-react-lite'
import { endSession } from '#/auth/session'
import { offlineIndicatorIcon } from '#/foundation/icons'
import { t } from '#/foundation/texts/translator'
import { OfflineStore } from '#/offline/OfflineStore'
import { isSureToLeave } from './isSureToLeave'
import { trackMyProfile } from './trackMyProfile'
import { isRefusedWhileSyncing } from './whileSyncing'

export const LogoutButton = observer(function LogoutButton() {
  const { isOffline } = OfflineStore
  const logOut = async () => {
    if (isRefusedWhileSyncing('online.logout.disabled') || !(await isSureToLeave('menu.logout'))) return
    trackMyProfile('Logout', 'Tapped')
    await endSession('user')
  }
  return (
    <IonButton expand="block" fill="outline" color="danger" disabled={isOffline} onClick={logOut}>
      {isOffline && <IonIcon slot="start" icon={offlineIndicatorIcon} />}
      {t('menu.logout')}
    </IonButton>
  )
})
