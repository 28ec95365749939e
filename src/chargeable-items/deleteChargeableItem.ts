import type { EntityId } from '#/data/queryapi/stores/entityTypes'
import { PagedStore } from '#/data/queryapi/stores/PagedStore'
import { deleteMaterialTransaction } from '#/data/queryapi/writes/materialTransactions'
import { t } from '#/foundation/texts/translator'
import { errorText } from '#/util/errorText'
import { MessageService } from '#/util/MessageService'

/** Tells the user how it went, and takes the item off every list that shows it. */
export async function deleteChargeableItem({ id }: { id: EntityId }) {
  const banner = MessageService.addMessage({
    variant: 'action',
    text: t('chargeableitems.remove.deleting'),
  })
  const answer = await deleteMaterialTransaction({ id })
  if (answer.success) {
    banner?.replace({ variant: 'success', text: t('chargeableitems.remove.success') })
    PagedStore.materialTransactions.remove(id)
  } else
    banner?.replace({
      variant: 'error',
      text: `${t('chargeableitems.remove.error')} ${errorText(answer.error)}`,
    })
  return answer
}
