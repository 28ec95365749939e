import { IonButton } from '@ionic/react'
import type { ReactNode } from 'react'
import './SectionButtons.css'

/** One or two buttons under a part of a timesheet, as wide as the part. */
export const SectionButtons = ({ children }: { children: ReactNode }) => (
  <div className="section-buttons">{children}</div>
)

interface SectionButtonProps {
  text: string
  disabled?: boolean
  onClick: () => void
}

export const SectionButton = ({ text, ...button }: SectionButtonProps) => (
  <IonButton fill="outline" className="rounded" {...button}>
    {text}
  </IonButton>
)
