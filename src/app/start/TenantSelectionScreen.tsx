/*
 * Lets the user pick a tenant, stores the choice and then tells the caller. A spinner stands in
 * for the list while the choice is being stored, so no second tenant can be picked meanwhile.
 * Logout button and error message share a footer that is left out when there is neither.
 */
import { IonButton, IonContent, IonFooter, IonHeader, IonPage, IonTitle, IonToolbar } from '@ionic/react'
import { useState } from 'react'
import type { AuthErrorMessage } from '#/auth/AuthErrorMessage'
import { useOtherTabsSignIn } from '#/auth/otherTabs'
import { AuthorisationVault, type TenantAuthorisationData } from '#/auth/vaults/AuthorisationVault'
import { TenantSelector } from '#/components/kit/TenantSelector'
import { t } from '#/foundation/texts/translator'
import { SpinnerOverlay } from '../root/SpinnerOverlay'
import { SignInError } from './SignInError'
import './TenantSelectionScreen.css'

interface TenantSelectionScreenProps {
  tenantDetails: TenantAuthorisationData[]
  /**
   * Passed on to the selector; AuthorisedView gives none.
   */
  activeTenantId?: string
  /** The chosen tenant is the current one by then. */
  onTenantSelect: () => void
  /**
   * Without it there is no logout button.
   */
  onLogout?: () => void
  errorMessage?: AuthErrorMessage
}

export function TenantSelectionScreen({
  tenantDetails,
  activeTenantId,
  onTenantSelect,
  onLogout,
  errorMessage,
}: TenantSelectionScreenProps) {
  const [isSelecting, setSelecting] = useState(false)
  // Switched off while a choice is being stored. It has to stand above the early return for the
  // spinner, as hooks must run in the same order on each render.
  useOtherTabsSignIn(!isSelecting)

  const select = async (tenantId: string) => {
    setSelecting(true)
    try {
      await AuthorisationVault.storeCurrentTenantId(tenantId)
    } catch (error) {
      // It is chosen for this run all the same.
      console.error('[GT]: Unable to keep the chosen tenant:', error)
    }
    // Comes after the storing, whether that worked or not, because the caller goes on with the
    // current tenant.
    onTenantSelect()
    setSelecting(false)
  }

  if (isSelecting) return <SpinnerOverlay />
  return (
    <IonPage>
      <IonHeader className="ion-no-border">
        <IonToolbar>
          <IonTitle>{t('tenantSelect.title')}</IonTitle>
        </IonToolbar>
      </IonHeader>
      <IonContent className="ion-padding">
        <TenantSelector
          tenantDetails={tenantDetails}
          activeTenantId={activeTenantId}
          onTenantSelect={select}
        />
      </IonContent>
      {(errorMessage || onLogout) && (
        <IonFooter className="ion-no-border tenant-selection-footer">
          <SignInError message={errorMessage} />
          {onLogout && (
            <IonButton expand="block" fill="outline" onClick={onLogout}>
              {t('Logout')}
            </IonButton>
          )}
        </IonFooter>
      )}
    </IonPage>
  )
}
