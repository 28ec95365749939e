import { IonItem } from '@ionic/react'
import type { ReactNode } from 'react'
import { classNames } from './classNames'
import './FieldRow.css'

export interface RowLook {
  noLine?: boolean
  /** The row is a card of its own. */
  singleItem?: boolean
  className?: string
}

interface FieldRowProps extends RowLook {
  label?: string
  onClick?: () => void
  /** At the right edge, centred on the row. */
  end?: ReactNode
  children?: ReactNode
}

/** The common row of the detail lists and small forms: a caption over a value. */
export function FieldRow({ label, noLine, singleItem, className, onClick, end, children }: FieldRowProps) {
  return (
    <IonItem
      className={classNames(
        'card-list-item field-row',
        singleItem && 'card-list-item-border',
        !label && 'no-label',
        onClick && 'tappable',
        className,
      )}
      lines={noLine || singleItem ? 'none' : 'inset'}
      button={!!onClick}
      detail={false}
      onClick={onClick}
    >
      <div className="field-row-column">
        {label && <div className="caption field-row-label">{label}</div>}
        {children}
      </div>
      {end}
    </IonItem>
  )
}
