import { isServerId } from '#/offline/isServerId'
import { FormProgressStore } from '#/offline/progressStores'
import { inThisSession } from '#/state/session'
import { isMe } from '#/state/isMe'
import { tries } from '#/data/writing/tries'
import type { FormResult } from '../records'
import type { SentAnswers } from '../writes/formChange'
import { secondOf } from '../writes/newFormResult'
import { adopt } from './adoptServerId'
import { noteDraftAsSent, noteHandedInAsSent, type EditedFormResult } from './formDrafts'
import { getOfflineList } from './lists/updateOfflineList'

/**
 * The server may have a result of this device without having been heard: what the device still holds of it goes by the
 * server's id from now on, so that nobody goes on with two of them.
 */
export async function recogniseForm({ id, form, created_by, created_time }: FormResult): Promise<void> {
  const here = inThisSession()
  const begun = secondOf(created_time)
  if (!isMe(created_by) || !begun) return
  const drafts = FormProgressStore.findAll().map(({ item, createdTime }) => ({
    created_time: createdTime,
    ...(item as EditedFormResult),
  }))
  const handedIn = (await here(getOfflineList('formResults'))) ?? []
  const own = [...drafts, ...handedIn].find(
    (result) =>
      !isServerId(result.id) &&
      Number(result.form?.id) === Number(form.id) &&
      secondOf(result.created_time) === begun,
  )
  if (!own) return
  const oldId = String(own.id)
  const earlier = await here(tries.find('formResult', oldId))
  await here(adopt({ kind: 'form', oldId, newId: id }))
  if (!earlier) return
  const sent = earlier.content as SentAnswers
  await here(noteDraftAsSent(id, { sent }))
  await here(noteHandedInAsSent(id, { sent }))
  await here(tries.forget(earlier, { draft: oldId, record: id }))
}
