/*
 * Draws one button per choice and, where the metadata has one, an input for a free text. The
 * answer is a single value, so while a draft is being typed no choice is marked, although the
 * stored answer stays until the input is left. Choosing, leaving the input and clearing all go
 * through `report`.
 */
import { useId } from 'react'
import type { FieldProps } from '../FieldProps'
import { ChoiceRow } from './choices/ChoiceRow'
import { OtherInput } from './choices/OtherInput'
import { splitChoices } from './choices/splitChoices'
import { useTypedText } from './choices/useTypedText'
import { ClearButton } from './ClearButton'
import { FieldMessages } from './FieldMessages'

/** One choice of several, or a text of one's own. */
export function Radio({ metadata, value, onChange, invalidMsgs, viewMode }: FieldProps<number | string>) {
  const { choices, otherChoice } = splitChoices(metadata.choices)
  const { typedText, type, forget } = useTypedText(value)
  // The items of a repeating field hold questions with the same id.
  const name = `field-${metadata.id}-${useId()}`
  // An empty answer counts as other too, which does no harm: it shows as an empty text.
  const isOther = !choices.some((choice) => choice.value === value)
  const isReadOnly = viewMode === 'readonly'
  // The draft goes before the answer in what is drawn, so it has to be dropped whenever an answer
  // is reported. With 'Icy' typed over A, picking B drops 'Icy' and reports 'B'.
  const report = (answer: number | string) => {
    forget()
    onChange(answer)
  }
  return (
    <div role="radiogroup" aria-invalid={invalidMsgs.size > 0}>
      {choices.map((choice) => (
        <ChoiceRow
          key={choice.value}
          type="radio"
          name={name}
          choice={choice}
          isChosen={typedText === undefined && choice.value === value}
          isReadOnly={isReadOnly}
          onChange={() => report(choice.value)}
        />
      ))}
      {otherChoice && (
        <OtherInput
          choice={otherChoice}
          value={typedText ?? (isOther ? String(value) : '')}
          isReadOnly={isReadOnly}
          onType={type}
          onLeave={() => typedText !== undefined && report(typedText)}
        />
      )}
      <FieldMessages messages={invalidMsgs} />
      {!isReadOnly && (
        <div className="choices-foot">
          <ClearButton onClick={() => report('')} />
        </div>
      )}
    </div>
  )
}
