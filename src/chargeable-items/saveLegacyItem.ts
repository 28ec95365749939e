import { t } from '#/foundation/texts/translator'
import { LegacyAnalytics } from '#/state/analytics/LegacyAnalytics'
import { RouteStore } from '#/state/navigation/RouteStore'
import { MessageService } from '#/util/MessageService'

const kinds = {
  add: { event: 'Add Material', success: 'chargeableitems.success' },
  edit: { event: 'Edit Material', success: 'chargeableitems.update.success' },
}

/** The page closes when the server has the item, and else stays as it is: the client has told why. */
export async function saveLegacyItem(kind: keyof typeof kinds, write: () => Promise<boolean>): Promise<void> {
  const { event, success: text } = kinds[kind]
  const { actionId } = RouteStore
  const banner = MessageService.addMessage({ variant: 'action', text: t('chargeableitems.update') })
  if (!(await write())) return banner?.dispose()
  LegacyAnalytics.track('Materials', event, 'Saved')
  banner?.replace({ variant: 'success', text: t(text) })
  // The worker may have left it meanwhile.
  if (RouteStore.actionId === actionId) RouteStore.popModal()
}
