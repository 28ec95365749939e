import { IonItem, IonLabel } from '@ionic/react'

interface SiteRowProps {
  name?: string | null
  detail?: string | null
  hasLine?: boolean
  onClick: () => void
}

export const SiteRow = ({ name, detail, hasLine = false, onClick }: SiteRowProps) => (
  <IonItem button detail={false} lines={hasLine ? 'inset' : 'none'} onClick={onClick}>
    <IonLabel>
      {name}
      {detail && <div className="caption">{detail}</div>}
    </IonLabel>
  </IonItem>
)
