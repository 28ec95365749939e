/*
 * Draws the given icon in a span whose background is the caller's colour, set inline.
 */
import { IonIcon } from '@ionic/react'
import './TagIcon.css'

export interface TagIconProps {
  icon: string
  backgroundColor: string
}

export function TagIcon({ icon, backgroundColor }: TagIconProps) {
  return (
    <span className="tag-icon" style={{ backgroundColor }}>
      <IonIcon icon={icon} />
    </span>
  )
}
