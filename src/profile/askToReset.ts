import { resetDevice } from '#/auth/resetDevice'
import { DialogStore } from '#/state/stores/DialogStore'
import { t, tp } from '#/foundation/texts/translator'
import { countUnsent } from '#/offline/queue/changesOf'
import { isRefusedWhileSyncing } from './whileSyncing'

export async function askToReset(): Promise<void> {
  if (isRefusedWhileSyncing('online.logout.disabled', Infinity)) return
  const count = await countUnsent()
  const isSure = await DialogStore.open({
    title: 'Confirm',
    rawBody: t('myprofiles.resetConfirm'),
    hint: count > 0 ? tp('myprofiles.resetUnsent', count, count) : undefined,
    OKButton: 'Ok',
    hasCancel: true,
  })
  if (isSure) resetDevice()
}
