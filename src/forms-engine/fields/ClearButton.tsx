/*
 * Draws the button for emptying an answer, with a translated default label; what gets emptied is
 * up to the caller's `onClick`.
 */
import { Icon } from '#/components/classic/Icon'
import { t } from '#/foundation/texts/translator'
import { Button } from '#/foundation/theme/olderKit'

interface ClearButtonProps {
  onClick: () => void
  disabled?: boolean
  label?: string
}

export const ClearButton = ({ label = t('common.clear'), ...button }: ClearButtonProps) => (
  <Button variant="contained" color="secondary" startIcon={<Icon name="clear" />} {...button}>
    {label}
  </Button>
)
