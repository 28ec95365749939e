import { readableOn } from '#/util/readableOn'
import type { FieldChoice } from '../../FieldMetadata'
import './choices.css'

interface ChoiceRowProps {
  type: 'radio' | 'checkbox'
  name: string
  choice: FieldChoice
  isChosen: boolean
  isReadOnly: boolean
  onChange: () => void
}

/** One choice to tick; the whole row takes the tap. */
export const ChoiceRow = ({ type, name, choice, isChosen, isReadOnly, onChange }: ChoiceRowProps) => (
  <label className="choice" style={choiceColours(choice, isChosen, isReadOnly)}>
    <input type={type} name={name} checked={isChosen} disabled={isReadOnly} onChange={onChange} />
    {choice.value}
  </label>
)

/** Of an answered form only what was chosen keeps its colour. */
export const choiceColours = ({ color }: FieldChoice, isChosen: boolean, isReadOnly: boolean) =>
  color && (isChosen || !isReadOnly) ? readableOn(color) : undefined
