import { resetDevice } from '#/auth/resetDevice'
import { DialogStore } from '#/state/stores/DialogStore'
import { t, tp } from '#/foundation/texts/translator'
import { countUnsent } from '#/offline/queue/changesOf'
import { isRefusedWhileSyncing } from './whileSyncing'

export async function askToReset(): Promise<void> {
  const isRefused = () => isRefusedWhileSyncing('online.logout.disabled', Infinity)
  if (isRefused()) return
  const count = await countUnsent()
  const isSure = await DialogStore.open({
    title: 'Confirm',
    rawBody: t('myprofiles.resetConfirm'),
    hint: count > 0 ? tp('myprofiles.resetUnsent', count, count) : undefined,
    OKButton: 'Ok',
    hasCancel: true,
  })
  // The connection may have come back meanwhile.
  if (isSure && !isRefused()) resetDevice()
}
