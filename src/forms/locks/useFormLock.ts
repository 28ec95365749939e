import { useEffect, useEffectEvent, useState } from 'react'
import { getFormResultLock, type LockHolder } from '#/data/queryapi/writes/formLocks'
import { onActiveChange } from '#/device/lifecycle'
import { t } from '#/foundation/texts/translator'
import { isServerId } from '#/offline/isServerId'
import { OfflineStore } from '#/offline/OfflineStore'
import { RouteStore } from '#/state/navigation/RouteStore'
import { AppStore } from '#/state/stores/AppStore'
import { MessageService } from '#/util/MessageService'
import { FormLockManager } from './FormLockManager'

interface EditedResult {
  /** Only a result that the server has can be locked. */
  savedId: string
  form: { id: number; title?: string }
  /** As it was when the visit began. */
  modifiedTime?: string | null
  isOffline: boolean
  isReadOnly: boolean
  hasChanges: () => boolean
  /** Puts what is unsaved onto the device; the app may be closed at any moment. */
  onBackground: () => Promise<void>
}

/**
 * Keeps others out of a result as long as this user edits it. In the background it is free; who comes back finds it as
 * others have left it. Gives whether that is being looked up.
 */
export function useFormLock(edited: EditedResult): boolean {
  const { savedId, isOffline, isReadOnly } = edited
  const id = isServerId(savedId) && !isReadOnly ? Number(savedId) : undefined
  const [isChecking, setIsChecking] = useState(false)
  const [visit] = useState(() => RouteStore.actionId)

  const route = { id: edited.form.id, form_result_id: savedId }
  const leaveTo = ({ type, full_name }: LockHolder) => {
    RouteStore.back()
    MessageService.addMessage({
      variant: 'warning',
      text: t('forms.lockedByOtherKickout', type?.label ?? '', full_name),
      onClick: () => RouteStore.push('/form/:id/inprogress/:form_result_id', route),
    })
  }
  const lose = useEffectEvent(async () => {
    const holder = (await getFormResultLock(savedId))?.lock?.locked_by
    if (holder && !isMe(holder)) leaveTo(holder)
  })
  const take = useEffectEvent(async () => {
    const outcome = await FormLockManager.createCurrentUsersLock({ id: id!, form: edited.form, visit }, () =>
      lose(),
    )
    if (outcome === 'refused') await lose()
  })
  const comeBack = useEffectEvent(async () => {
    setIsChecking(true)
    const use = await getFormResultLock(savedId)
    setIsChecking(false)
    const holder = use?.lock?.locked_by
    if (holder && !isMe(holder)) return leaveTo(holder)
    const isChangedByOthers =
      use?.modified_by && !isMe(use.modified_by) && use.modified_time !== edited.modifiedTime
    if (!isChangedByOthers || edited.hasChanges()) return take()
    // What they have written must not be written over by what this page still shows.
    RouteStore.push('/form/:id/inprogress/:form_result_id', route, undefined, true)
    RouteStore.removeFromStack({ depth: 2 })
  })
  const goAway = useEffectEvent(async () => {
    await edited.onBackground()
    if (!OfflineStore.isOffline) await FormLockManager.cleanUp(visit)
  })

  useEffect(() => {
    if (id && !isOffline) void take()
  }, [id, isOffline])
  useEffect(() => {
    if (id) return () => void FormLockManager.cleanUp(visit)
  }, [id, visit])
  useEffect(
    () =>
      onActiveChange((isActive) => {
        if (!isActive) void goAway()
        else if (id && !OfflineStore.isOffline) void comeBack()
      }),
    [id],
  )
  return isChecking
}

const isMe = ({ id }: { id: number }) => Number(id) === Number(AppStore.user?.user_id)
