/*
 * A list row with a small subtitle above its title, then tags and a chevron. `isGroupItem` takes
 * away both border and chevron, for rows inside a card that has its own frame. The chevron does
 * not depend on `onClick`: a row without an action shows it too, unless `noChevron` is set.
 */
import { IonIcon, IonItem, IonLabel } from '@ionic/react'
import { chevronForward } from 'ionicons/icons'
import type { ReactNode } from 'react'
import { classNames } from './classNames'
import './ListRow.css'

export interface ListRowProps {
  title: ReactNode
  /**
   * Left out, the style stays undefined and the title inherits its colour.
   */
  titleColor?: 'primary'
  subtitle?: string
  /** A colour of CSS. */
  subtitleColor?: string
  /**
   * Counts only together with a `subtitle`, as does its colour.
   */
  subtitleWeight?: number
  onClick?: () => void
  className?: string
  /** Tags. */
  children?: ReactNode
  /** A row of a card: without border and chevron of its own. */
  isGroupItem?: boolean
  /**
   * Makes a difference only outside a card, since a group item has no chevron anyway.
   */
  noChevron?: boolean
  lines?: boolean
  disabled?: boolean
}

export function ListRow({
  title,
  titleColor,
  subtitle,
  subtitleColor = 'var(--ion-color-secondary-shade)',
  subtitleWeight = 500,
  onClick,
  className,
  children,
  isGroupItem = false,
  noChevron = false,
  lines = false,
  disabled = false,
}: ListRowProps) {
  return (
    <IonItem
      className={classNames('list-row', !isGroupItem && 'card-list-item-border', className)}
      lines={lines ? 'inset' : 'none'}
      disabled={disabled}
      onClick={onClick}
    >
      <IonLabel className="list-row-label">
        {subtitle && (
          <div className="caption" style={{ color: subtitleColor, fontWeight: subtitleWeight }}>
            {subtitle}
          </div>
        )}
        <div className="ellipsis" style={{ color: titleColor && 'var(--ion-color-primary)' }}>
          {title}
        </div>
      </IonLabel>
      {children && <div className="list-row-tags">{children}</div>}
      {!isGroupItem && !noChevron && (
        <IonIcon icon={chevronForward} color="secondary" className="list-row-chevron" />
      )}
    </IonItem>
  )
}
