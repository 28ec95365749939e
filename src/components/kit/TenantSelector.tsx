/*
 * Lists tenants as rows of a card and hands the id of a tapped row to the caller. It keeps no
 * state of its own, so the mark moves only when the caller passes another activeTenantId.
 */
import { IonCard, IonItem, IonLabel, IonList } from '@ionic/react'
import { classNames } from './classNames'
import './TenantSelector.css'

/**
 * Id follows the caller's own ids, so onTenantSelect gives back the type that went in.
 */
export interface TenantSelectorProps<Id extends string | number> {
  tenantDetails: readonly { tenantId: Id; tenantName: string }[]
  activeTenantId?: Id
  onTenantSelect: (tenantId: Id) => void
}

/** The tenants to work in; the one in use is marked and takes no taps. */
export function TenantSelector<Id extends string | number>({
  tenantDetails,
  activeTenantId,
  onTenantSelect,
}: TenantSelectorProps<Id>) {
  return (
    <IonCard className="tenant-selector">
      <IonList lines="inset">
        {tenantDetails.map(({ tenantId, tenantName }, index) => {
          // Without an activeTenantId no row matches, and each one can be tapped.
          const isActive = tenantId === activeTenantId
          return (
            <IonItem
              key={tenantId}
              button={!isActive}
              detail={!isActive}
              className={classNames(isActive && 'selected')}
              lines={index === tenantDetails.length - 1 ? 'none' : 'inset'}
              onClick={isActive ? undefined : () => onTenantSelect(tenantId)}
            >
              <IonLabel>{tenantName}</IonLabel>
            </IonItem>
          )
        })}
      </IonList>
    </IonCard>
  )
}
