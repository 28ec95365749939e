import { decideAsShown } from '#/data/writing/asShown'
import { getMaterialTransaction } from '#/data/queryapi/reads'
import type { MaterialTransaction } from '#/data/queryapi/records'
import { PagedStore } from '#/data/queryapi/stores/PagedStore'
import { deleteMaterialTransaction } from '#/data/queryapi/writes/materialTransactions'
import { t } from '#/foundation/texts/translator'
import { whileSessionLasts } from '#/state/session'
import { DialogStore } from '#/state/stores/DialogStore'
import { errorText } from '#/util/errorText'
import { MessageService } from '#/util/MessageService'

const contentOf = (item: MaterialTransaction) => {
  const { material, quantity, rate, activity, asset, supplier, dockets, comments, additional_answers } = item
  return { material, quantity, rate, activity, asset, supplier, dockets, comments, additional_answers }
}

interface Deleted {
  success: boolean
  error?: unknown
  /** Others have changed it since it was shown: that is to be seen first. */
  isChanged?: boolean
}

/** Deletes an item as it was `shown`. What somebody else has deleted by now is deleted. */
export async function deleteItem(shown: MaterialTransaction): Promise<Deleted> {
  const { id } = shown
  const answer = await whileSessionLasts(async (here): Promise<Deleted> => {
    const result = await here(
      decideAsShown<MaterialTransaction | undefined, Deleted>({
        name: 'chargeableItemDeletion',
        shown: contentOf(shown),
        read: () => getMaterialTransaction.anew(id),
        show: (newest) => contentOf(newest ?? shown),
        send: () => deleteMaterialTransaction({ id }),
      }),
    )
    if ('isChanged' in result) await here(getMaterialTransaction(id, { isNewest: true }))
    return result
  })
  return answer ?? { success: false }
}

/**
 * When the user says so; takes the item off every list that shows it, and tells how it went. True when its page has nothing
 * more to show: it is gone, or others have changed it.
 */
export async function askToDeleteItem(item: MaterialTransaction): Promise<boolean> {
  const { name } = item.material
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
  const { success, error, isChanged } = await deleteItem(item)
  if (success) {
    banner?.replace({ variant: 'success', text: t('chargeableitems.remove.success') })
    PagedStore.materialTransactions.remove(item.id)
  } else {
    const text = `${t('chargeableitems.remove.error')} ${errorText(error)}`
    banner?.replace({ variant: 'error', text })
  }
  return success || !!isChanged
}
