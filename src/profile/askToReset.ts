import { resetDevice } from '#/auth/resetDevice'
import { DialogStore } from '#/state/stores/DialogStore'
import { t } from '#/foundation/texts/translator'
import { isRefusedWhileSyncing } from './whileSyncing'

export async function askToReset(): Promise<void> {
  if (isRefusedWhileSyncing('online.logout.disabled', Infinity)) return
  const isSure = await DialogStore.open({
    title: 'Confirm',
    rawBody: t('myprofiles.resetConfirm'),
    OKButton: 'Ok',
    hasCancel: true,
  })
  if (isSure) resetDevice()
}
