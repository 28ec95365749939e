import { IonIcon, IonItem, IonLabel } from '@ionic/react'
import { observer } from 'mobx-react-lite'
import { offlineIndicatorIcon } from '#/foundation/icons'
import { t } from '#/foundation/texts/translator'
import { OfflineStore } from '#/offline/OfflineStore'

export interface ProfileEntry {
  icon: string
  /** Translation keys. */
  primaryText: string
  secondaryText?: string
  onClick: () => unknown
  isHidden?: boolean
  isDisabled?: boolean
  isDangerous?: boolean
  textInsteadOfDetail?: string
}

/** The profile belongs to the server: without a connection no entry can be used. */
export const ProfileMenuItem = observer(function ProfileMenuItem(props: {
  entry: ProfileEntry
  isLast: boolean
}) {
  const { icon, primaryText, secondaryText, onClick, isDisabled, isDangerous, textInsteadOfDetail } =
    props.entry
  const { isOffline } = OfflineStore
  return (
    <IonItem
      button
      detail={!textInsteadOfDetail}
      disabled={isDisabled || isOffline}
      lines={props.isLast ? 'none' : 'inset'}
      onClick={onClick}
    >
      <IonIcon slot="start" icon={icon} color="secondary" />
      <IonLabel color={isDangerous ? 'danger' : undefined}>
        <div className="body-1">{t(primaryText)}</div>
        {secondaryText && <div className="body-3 profile-secondary">{t(secondaryText)}</div>}
      </IonLabel>
      {isOffline && <IonIcon slot="end" icon={offlineIndicatorIcon} color="danger" size="small" />}
      {textInsteadOfDetail && (
        <div slot="end" className="body-3">
          {textInsteadOfDetail}
        </div>
      )}
    </IonItem>
  )
})
