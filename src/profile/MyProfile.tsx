import { IonButton, IonList } from '@ionic/react'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { UserAvatar } from '#/components/kit/UserAvatar'
import { useAuthorisation } from '#/auth/AuthorisationProvider'
import { AppStore } from '#/state/stores/AppStore'
import { Page } from '#/components/kit/Page'
import { useOffline } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { LogoutButton } from './LogoutButton'
import { profileSections } from './profileEntries'
import { ProfileMenuItem } from './ProfileMenuItem'
import { makeTenantData } from './tenantData'
import { TenantSwitchSheet } from './TenantSwitchSheet'
import { useVersionTaps } from './useVersionTaps'
import { isRefusedWhileSyncing } from './whileSyncing'
import './MyProfile.css'

/** Who is signed in where, and the way to everything that is about the worker. */
export const MyProfile = observer(function MyProfile() {
  const { offline } = useOffline()
  const showVersion = useVersionTaps()
  const [isChoosing, setChoosing] = useState(false)
  const { currentTenantId, currentTenantName, authorisedTenants } = makeTenantData(!!useAuthorisation().state)
  const canSwitch = authorisedTenants.length > 1 && !offline

  return (
    <Page className="ion-padding">
      <div className="profile-header">
        <UserAvatar sizePx={72} />
        <h1 className="headline-2">{AppStore.user?.fullName}</h1>
        {canSwitch ? (
          <IonButton
            fill="clear"
            onClick={() => !isRefusedWhileSyncing('online.tenantSwitch.disabled') && setChoosing(true)}
          >
            {currentTenantName}
          </IonButton>
        ) : (
          <p className="body-1">{currentTenantName}</p>
        )}
      </div>
      {profileSections(showVersion).map(({ title, entries }) => (
        <section key={title ?? ''} className="profile-section">
          {title && <h2 className="subtitle-3">{t(title)}</h2>}
          <IonList lines="none">
            {entries.map((entry, i) => (
              <ProfileMenuItem key={entry.primaryText} entry={entry} isLast={i === entries.length - 1} />
            ))}
          </IonList>
        </section>
      ))}
      <LogoutButton />
      <TenantSwitchSheet
        isOpen={isChoosing}
        onClose={() => setChoosing(false)}
        tenants={authorisedTenants}
        currentTenantId={currentTenantId}
      />
    </Page>
  )
})
