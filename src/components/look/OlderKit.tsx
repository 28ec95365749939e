/*
 * Shows buttons of two kinds and a text field in one row, without state or handlers. The `Button`
 * of `olderKit` is renamed to `KitButton` on import, because the brand button has the same name.
 */
import Button from '#/foundation/brand/Button'
import { icons } from '#/foundation/brand/icons'
import { Button as KitButton, TextField } from '#/foundation/theme/olderKit'
import { Section } from './Section'

const { add, inputDelete: InputDelete } = icons
/**
 * JSX takes a lower-case tag for a plain HTML element, so the icon needs a capitalised name to be
 * drawn as a component.
 */
const Add = add

export function OlderKit() {
  return (
    <Section title="The older kit">
      <div className="look-flow">
        <KitButton variant="contained">Contained</KitButton>
        <TextField label="Comment" defaultValue="Wet ground" variant="standard" />
        <Button variant="primary">Primary</Button>
        <Button variant="primary" iconLeft>
          <Add /> Add
        </Button>
        <Button variant="secondary">Secondary</Button>
        <Button variant="tertiary" border>
          Tertiary
        </Button>
        <Button variant="dropdown">Dropdown</Button>
        <Button variant="tertiary" noText noPadding aria-label="Clear">
          <InputDelete />
        </Button>
        <Button variant="primary" loading>
          Loading
        </Button>
      </div>
    </Section>
  )
}
