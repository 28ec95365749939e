import { IonButton, IonButtons, IonContent, IonHeader, IonModal, IonTitle, IonToolbar } from '@ionic/react'
import { useAuthorisation } from '#/auth/AuthorisationProvider'
import { AuthorisationVault, type TenantAuthorisationData } from '#/auth/vaults/AuthorisationVault'
import { TenantSelector } from '#/components/kit/TenantSelector'
import { t } from '#/foundation/texts/translator'

export function TenantSwitchSheet(props: {
  isOpen: boolean
  onClose: () => void
  tenants: TenantAuthorisationData[]
  currentTenantId?: string
}) {
  const { send } = useAuthorisation()
  const choose = async (tenantId: string) => {
    props.onClose()
    await AuthorisationVault.storeCurrentTenantId(tenantId)
    send({ type: 'CHANGE_TENANT' })
  }
  return (
    <IonModal
      isOpen={props.isOpen}
      onDidDismiss={props.onClose}
      breakpoints={[0, 0.5, 1]}
      initialBreakpoint={0.5}
    >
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
