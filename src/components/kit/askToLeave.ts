import { alertCircleOutline } from 'ionicons/icons'
import { t } from '#/foundation/texts/translator'
import { openGlobalDialog } from './openGlobalDialog'

/** Asks before a page with unsaved changes is left. */
export const askToLeave = (onLeave: () => void, header = t('dialog.backHeader')): void =>
  openGlobalDialog({
    header,
    message: t('dialog.backMessage'),
    secondaryMessage: t('dialog.backSecondary'),
    icon: { icon: alertCircleOutline, color: 'danger' },
    primaryButton: { text: t('dialog.leave'), onClick: onLeave },
    secondaryButton: { text: t('Cancel') },
  })
