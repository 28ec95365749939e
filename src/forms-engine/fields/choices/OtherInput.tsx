import { TextField } from '#/foundation/theme/olderKit'
import type { FieldChoice } from '../../FieldMetadata'
import { choiceColours } from './ChoiceRow'

interface OtherInputProps {
  choice: FieldChoice
  value: string
  isReadOnly: boolean
  onType: (text: string) => void
  onLeave: () => void
}

/** For a text of one's own beside the choices. */
export const OtherInput = ({ choice, value, isReadOnly, onType, onLeave }: OtherInputProps) => (
  <div className="choice-other" style={choiceColours(choice, value !== '', isReadOnly)}>
    <TextField
      variant="standard"
      fullWidth
      label={choice.value}
      value={value}
      slotProps={{ htmlInput: { readOnly: isReadOnly } }}
      onChange={({ target }) => onType(target.value)}
      onBlur={onLeave}
    />
  </div>
)
