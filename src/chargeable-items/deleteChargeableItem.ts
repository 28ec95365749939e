import type { MaterialTransaction } from '#/data/queryapi/records'
import { PagedStore } from '#/data/queryapi/stores/PagedStore'
import { deleteMaterialTransaction } from '#/data/queryapi/writes/materialTransactions'
import { t } from '#/foundation/texts/translator'
import { DialogStore } from '#/state/stores/DialogStore'
import { errorText } from '#/util/errorText'
import { MessageService } from '#/util/MessageService'

/** When the user says so; takes the item off every list that shows it, and tells how it went. True when it is gone. */
export async function askToDeleteItem({
  id,
  material: { name },
}: Pick<MaterialTransaction, 'id' | 'material'>): Promise<boolean> {
  const isSure = await DialogStore.open({
    rawTitle: t('chargeableitems.confirmDelete.title', name),
    rawBody: t('chargeableitems.confirmDelete.message', name),
    isWarning: true,
    OKButton: 'Delete',
    hasCancel: true,
  })
  if (!isSure) return false
  const banner = MessageService.addMessage({
    variant: 'action',
    text: t('chargeableitems.remove.deleting'),
  })
  const { success, error } = await deleteMaterialTransaction({ id })
  if (success) {
    banner?.replace({ variant: 'success', text: t('chargeableitems.remove.success') })
    PagedStore.materialTransactions.remove(id)
  } else {
    const text = `${t('chargeableitems.remove.error')} ${errorText(error)}`
    banner?.replace({ variant: 'error', text })
  }
  return success
}
