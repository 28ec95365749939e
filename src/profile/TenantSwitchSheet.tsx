import { IonButton, IonButtons, IonContent, IonHeader, IonModal, IonTitle, IonToolbar } from '@ionic/react'
import { useRef } from 'react'
import { useAuthorisation } from '#/auth/AuthorisationProvider'
import type { TenantAuthorisationData } from '#/auth/vaults/AuthorisationVault'
import { TenantSelector } from '#/components/kit/TenantSelector'
import { t } from '#/foundation/texts/translator'
import { isSureToLeave } from './isSureToLeave'

export function TenantSwitchSheet(props: {
  isOpen: boolean
  onClose: () => void
  tenants: TenantAuthorisationData[]
  currentTenantId?: string
}) {
  const { send } = useAuthorisation()
  const chosen = useRef<string>(undefined)
  const choose = (tenantId: string) => {
    chosen.current = tenantId
    props.onClose()
  }
  // The change takes this screen away: a sheet that is still closing would stay in the page for good.
  const change = async () => {
    props.onClose()
    const tenantId = chosen.current
    chosen.current = undefined
    if (tenantId && (await isSureToLeave('tenantSelect.title'))) send({ type: 'CHANGE_TENANT', tenantId })
  }
  return (
    <IonModal isOpen={props.isOpen} onDidDismiss={change} breakpoints={[0, 0.5, 1]} initialBreakpoint={0.5}>
      <IonHeader className="ion-no-border">
        <IonToolbar>
          <IonButtons slot="start">
            <IonButton onClick={props.onClose}>{t('Cancel')}</IonButton>
          </IonButtons>
          <IonTitle>{t('tenantSelect.title')}</IonTitle>
        </IonToolbar>
      </IonHeader>
      <IonContent className="ion-padding">
        <TenantSelector
          tenantDetails={props.tenants}
          activeTenantId={props.currentTenantId}
          onTenantSelect={choose}
        />
      </IonContent>
    </IonModal>
  )
}
