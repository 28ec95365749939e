/*
 * Lists two icon sets in one grid: picture strings, drawn through IonIcon, and components looked
 * up by name. Exports of the pictures module that are not strings are skipped.
 */
import { IonIcon } from '@ionic/react'
import { availableIcons, icons } from '#/foundation/brand/icons'
import * as pictures from '#/foundation/icons'
import { Section } from './Section'

export function Icons() {
  return (
    <Section title="Icons">
      <div className="look-flow">
        {Object.entries(pictures).map(([name, picture]) =>
          typeof picture === 'string' ? (
            <div key={name} className="look-icon">
              <IonIcon icon={picture} color="danger" />
              <div>{name.replace('Icon', '')}</div>
            </div>
          ) : null,
        )}
        {availableIcons.map((name) => {
          // The capital letter matters: JSX would take a lowercase tag for an HTML element.
          const Icon = icons[name]
          return (
            <div key={name} className="look-icon">
              <Icon />
              <div>{name}</div>
            </div>
          )
        })}
      </div>
    </Section>
  )
}
