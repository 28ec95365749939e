import { tp } from '#/foundation/texts/translator'
import { countUnsent } from '#/offline/queue/changesOf'
import { DialogStore } from '#/state/stores/DialogStore'

/** Before a session ends: the worker is told how many changes wait on the device for them. `title` is a text's key. */
export async function isSureToLeave(title: string): Promise<boolean> {
  const count = await countUnsent()
  if (count === 0) return true
  const rawBody = tp('session.unsent', count, count)
  return DialogStore.open({ title, rawBody, OKButton: 'Continue', hasCancel: true })
}
