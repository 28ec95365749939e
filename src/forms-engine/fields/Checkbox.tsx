/*
 * Draws a tick box for each choice and, where the metadata has one, an input for a free text. The
 * stored list is split into ticked choices and one other text; each report joins them again.
 * Typing goes into a draft, which becomes part of the answer when the input is left or a box is
 * ticked.
 */
import { List } from 'immutable'
import type { FieldProps } from '../FieldProps'
import { ChoiceRow } from './choices/ChoiceRow'
import { OtherInput } from './choices/OtherInput'
import { splitChoices } from './choices/splitChoices'
import { useTypedText } from './choices/useTypedText'
import { FieldMessages } from './FieldMessages'

type Ticked = List<number | string>

/** Several choices, and a text of one's own as the last answer. */
export function Checkbox({ metadata, value, onChange, invalidMsgs, viewMode }: FieldProps<Ticked>) {
  const { choices, otherChoice } = splitChoices(metadata.choices)
  const { typedText, type, forget } = useTypedText(value)
  const isChoice = (answer: number | string) => choices.some((choice) => choice.value === answer)
  // The ordered set drops doubles and keeps the order of ticking.
  const ticked = value.toOrderedSet().filter(isChoice)
  // The draft wins, even when empty. Otherwise ['A', 'x', 'y'] with the choice A gives 'x'.
  const other = typedText ?? String(value.find((answer) => !isChoice(answer)) ?? '')
  const isReadOnly = viewMode === 'readonly'
  const report = (chosen: typeof ticked) => {
    forget()
    // An empty text is left out, which is how erasing it removes it from the answer.
    onChange((other ? chosen.add(other) : chosen).toList())
  }
  return (
    <div role="group" aria-invalid={invalidMsgs.size > 0}>
      {choices.map((choice) => (
        <ChoiceRow
          key={choice.value}
          type="checkbox"
          name={`field-${metadata.id}`}
          choice={choice}
          isChosen={ticked.has(choice.value)}
          isReadOnly={isReadOnly}
          onChange={() =>
            report(ticked.has(choice.value) ? ticked.delete(choice.value) : ticked.add(choice.value))
          }
        />
      ))}
      {otherChoice && (
        <OtherInput
          choice={otherChoice}
          value={other}
          isReadOnly={isReadOnly}
          onType={type}
          onLeave={() => typedText !== undefined && report(ticked)}
        />
      )}
      <FieldMessages messages={invalidMsgs} />
    </div>
  )
}
