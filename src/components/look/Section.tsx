/*
 * Puts a heading above its children and uses the same title as the accessible name of the section.
 */
import { IonText } from '@ionic/react'
import type { ReactNode } from 'react'

export function Section({ title, children }: { title: string; children: ReactNode }) {
  return (
    <section className="look-section" aria-label={title}>
      <IonText color="secondary">
        <h2 className="subtitle-2">{title}</h2>
      </IonText>
      {children}
    </section>
  )
}
