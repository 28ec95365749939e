import { alertCircleOutline } from 'ionicons/icons'
import { translator } from '#/foundation/texts/translator'
import { openGlobalDialog } from './openGlobalDialog'

/** Asks before a page with unsaved changes is left. */
export const askToLeave = (onLeave: () => void, header = translator.t('dialog.backHeader')): void =>
  openGlobalDialog({
    header,
    message: translator.t('dialog.backMessage'),
    secondaryMessage: translator.t('dialog.backSecondary'),
    icon: { icon: alertCircleOutline, color: 'danger' },
    primaryButton: { text: translator.t('dialog.leave'), onClick: onLeave },
    secondaryButton: { text: translator.t('Cancel'), onClick: () => undefined },
  })
