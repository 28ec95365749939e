import { IconButton } from '#/components/classic/IconButton'
import { t } from '#/foundation/texts/translator'

/** Empties the input that it stands in; the tap is no tap on that input. */
export const ClearInputButton = ({ handleClear }: { handleClear: (event: MouseEvent) => void }) => (
  <IconButton
    name="inputDelete"
    label={t('common.clear')}
    color="hint"
    onClick={(event) => {
      event.stopPropagation()
      event.preventDefault()
      handleClear(event.nativeEvent)
    }}
  />
)
