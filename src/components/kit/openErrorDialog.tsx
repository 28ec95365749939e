import { t } from '#/foundation/texts/translator'
import { openGlobalDialog } from './openGlobalDialog'
import { ErrorPicture } from './StatusPicture'

/** Says why something can't be done, or was not. */
export const openErrorDialog = (message: string): void =>
  openGlobalDialog({
    header: t('Error'),
    icon: <ErrorPicture />,
    message,
    primaryButton: { text: t('Ok') },
  })
