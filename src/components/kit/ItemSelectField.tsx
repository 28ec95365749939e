/*
 * Shows a chosen value, or a placeholder, in a row that can be tapped. It knows nothing of the
 * picker: the tap goes to the caller, and the choice comes back as `value`. The props that are not
 * named in the signature, such as `label` and `onClick`, pass on to `FieldRow`.
 */
import { IonIcon, IonText } from '@ionic/react'
import { chevronForward } from 'ionicons/icons'
import type { ReactNode } from 'react'
import { FieldRow, type RowLook } from './FieldRow'
import './ItemField.css'

export interface ItemSelectFieldProps extends RowLook {
  label?: string
  /**
   * Null, undefined and an empty text all bring up the placeholder.
   */
  value?: string | null
  /** A colour name of the kit. */
  valueColor?: string
  placeholder?: string
  icon?: string
  /** The caller opens the picker. */
  onClick?: () => void
  /**
   * Hides only the arrow; the row can still be tapped.
   */
  noChevron?: boolean
  /**
   * Stands before the value on the same line, whereas `ItemField` puts its children below.
   */
  children?: ReactNode
}

/** A labelled row that shows the chosen value and opens a picker. */
export function ItemSelectField({
  value,
  valueColor = 'primary',
  placeholder,
  icon,
  noChevron = false,
  children,
  ...row
}: ItemSelectFieldProps) {
  return (
    <FieldRow
      {...row}
      end={!noChevron && <IonIcon icon={chevronForward} color="secondary" className="field-row-chevron" />}
    >
      <div className="field-row-value">
        {children}
        {value ? (
          <IonText color={valueColor} className="body-1">
            {value}
          </IonText>
        ) : (
          <IonText color="secondary-shade" className="body-1">
            {placeholder}
          </IonText>
        )}
        {icon && <IonIcon icon={icon} className="item-field-end" />}
      </div>
    </FieldRow>
  )
}
