/*
 * Draws the same sample sentence once for each text class, led by the name of the class so that
 * the lines can be told apart.
 */
import { Section } from './Section'

const classes = [
  'headline-2',
  'headline-3',
  'headline-4',
  'subtitle-1',
  'subtitle-2',
  'subtitle-3',
  'subtitle-4',
  'body-1',
  'body-2',
  'body-3',
  'body-4',
  'caption',
]

export function Type() {
  return (
    <Section title="Type">
      {classes.map((name) => (
        <p key={name} className={name}>
          {name}: Pour the slab before noon
        </p>
      ))}
    </Section>
  )
}
