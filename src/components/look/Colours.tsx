/*
 * Paints a swatch for each theme colour in three tones and for each status colour. The backgrounds
 * are CSS variables, so the swatches follow whatever theme is loaded.
 */
import { Section } from './Section'

const roles = ['primary', 'secondary', 'tertiary', 'success', 'warning', 'danger', 'dark', 'medium', 'light']
const statuses = [
  'confirmed',
  'declined',
  'invoiced',
  'new',
  'pending',
  'not-started',
  'in-progress',
  'completed',
  'quote',
]

/**
 * An empty tone adds no suffix: primary gives --ion-color-primary, while shade gives
 * --ion-color-primary-shade. The three tones share one contrast colour for their text.
 */
export function Colours() {
  return (
    <Section title="Colours">
      <div className="look-flow">
        {roles.flatMap((role) =>
          ['shade', '', 'tint'].map((tone) => (
            <div
              key={role + tone}
              className="look-swatch"
              style={{
                background: `var(--ion-color-${role}${tone && `-${tone}`})`,
                color: `var(--ion-color-${role}-contrast)`,
              }}
            >
              {role} {tone}
            </div>
          )),
        )}
        {statuses.map((status) => (
          <div key={status} className="look-swatch" style={{ background: `var(--app-status-${status})` }}>
            {status}
          </div>
        ))}
      </div>
    </Section>
  )
}
