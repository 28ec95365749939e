import { IonIcon, IonItem, IonLabel } from '@ionic/react'
import { chevronForward } from 'ionicons/icons'
import type { ReactNode } from 'react'
import { classNames } from './classNames'
import './ListRow.css'

export interface ListRowProps {
  title: ReactNode
  titleColor?: 'primary'
  subtitle?: string
  /** A colour of CSS. */
  subtitleColor?: string
  onClick?: () => void
  className?: string
  /** Tags. */
  children?: ReactNode
  noChevron?: boolean
  disabled?: boolean
}

export function ListRow({
  title,
  titleColor,
  subtitle,
  subtitleColor = 'var(--ion-color-secondary-shade)',
  onClick,
  className,
  children,
  noChevron = false,
  disabled = false,
}: ListRowProps) {
  return (
    <IonItem
      className={classNames('list-row card-list-item-border', className)}
      lines="none"
      disabled={disabled}
      onClick={onClick}
    >
      <IonLabel className="list-row-label">
        {subtitle && (
          <div className="caption" style={{ color: subtitleColor, fontWeight: 500 }}>
            {subtitle}
          </div>
        )}
        <div className="ellipsis" style={{ color: titleColor && 'var(--ion-color-primary)' }}>
          {title}
        </div>
      </IonLabel>
      {children && <div className="list-row-tags">{children}</div>}
      {!noChevron && <IonIcon icon={chevronForward} color="secondary" className="list-row-chevron" />}
    </IonItem>
  )
}
