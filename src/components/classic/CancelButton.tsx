import { t } from '#/foundation/texts/translator'
import { GlobalButton, type GlobalButtonProps } from './GlobalButton'

/** The quiet way out, beside the button that counts. */
export const CancelButton = (button: Omit<GlobalButtonProps, 'buttonText' | 'variant' | 'color'>) => (
  <GlobalButton {...button} buttonText={t('Cancel')} variant="ghost" color="secondary" />
)
