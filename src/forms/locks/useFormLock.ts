import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { getFormResult } from '#/data/queryapi/reads'
import { getFormResultLock, type LockHolder } from '#/data/queryapi/writes/formLocks'
import { onActiveChange } from '#/device/lifecycle'
import { t } from '#/foundation/texts/translator'
import { isServerId } from '#/offline/isServerId'
import { askAtNextChance } from '#/offline/nextChance'
import { OfflineStore } from '#/offline/OfflineStore'
import { isTabInUse, onTabChange } from '#/offline/tabInUse'
import { RouteStore } from '#/state/navigation/RouteStore'
import { isMe } from '#/state/isMe'
import { MessageService } from '#/util/MessageService'
import type { FormEditing } from '../editor/FormEditing'
import { FormLockManager } from './FormLockManager'

interface EditedResult {
  editing: FormEditing
  form: { id: number; title?: string }
  isOffline: boolean
  isFormLockedByOtherUser: boolean
}

/**
 * Keeps others out of a result as long as this user edits it. In the background, and while the server hears nothing of
 * them, it is free; who comes back finds it as others have left it, with what they had answered themselves. Gives whether
 * that is being looked up.
 */
export function useFormLock({ editing, form, isOffline, isFormLockedByOtherUser }: EditedResult): boolean {
  const { savedId } = editing
  // Only a result that the server has can be locked.
  const id = isServerId(savedId) && !isFormLockedByOtherUser ? Number(savedId) : undefined
  const [isChecking, setIsChecking] = useState(false)
  const [visit] = useState(() => RouteStore.actionId)
  const isAway = useRef(false)
  /** Others may have written since it was read. */
  const isUnsure = useRef(false)
  const [gaps, setGaps] = useState(0)

  /** False when somebody else has it: the user leaves it to them. */
  const yieldTo = (holder: LockHolder | null | undefined): boolean => {
    if (!holder || isMe(holder)) return true
    // They have gone to another page since.
    if (RouteStore.actionId !== visit) return false
    RouteStore.back()
    MessageService.addMessage({
      variant: 'warning',
      text: t('forms.lockedByOtherKickout', holder.type?.label ?? '', holder.full_name),
      onClick: () =>
        RouteStore.push('/form/:id/inprogress/:form_result_id', { id: form.id, form_result_id: savedId }),
    })
    return false
  }
  const take = useEffectEvent(async () => {
    const taking = FormLockManager.createCurrentUsersLock({ id: id!, form, visit }, () => {
      isUnsure.current = true
      setGaps((count) => count + 1)
    })
    FormLockManager.onLeave(visit, () => editing.bringAll())
    const outcome = await taking
    return outcome !== 'refused' || yieldTo((await getFormResultLock(savedId))?.lock?.locked_by)
  })
  const look = useEffectEvent(async () => {
    const newest = await getFormResult.anew(savedId)
    if (newest && editing.isOvertakenBy(newest)) await editing.renew()
  })
  const stopLooking = useRef<() => void>(undefined)
  const comeBack = useEffectEvent(async () => {
    // Its answers are on the way here, if the user is.
    if (!isTabInUse()) return
    isUnsure.current = false
    setIsChecking(true)
    if (await take())
      await look().catch(() => {
        stopLooking.current?.()
        stopLooking.current = askAtNextChance(look)
      })
    setIsChecking(false)
  })
  const goAway = useEffectEvent(async () => {
    await editing.keepDraft()
    if (OfflineStore.isOffline) return
    await editing.bringAll()
    if (isAway.current) await FormLockManager.cleanUp(visit)
  })

  useEffect(() => {
    if (!id) return
    if (isOffline) isUnsure.current = true
    else if (isUnsure.current) void comeBack()
    else void take()
  }, [id, isOffline, gaps])
  useEffect(() => {
    if (!id) return undefined
    return () => {
      stopLooking.current?.()
      void FormLockManager.cleanUp(visit)
    }
  }, [id, visit])
  useEffect(() => onTabChange(() => void (id && !OfflineStore.isOffline && comeBack())), [id])
  useEffect(
    () =>
      onActiveChange((isActive) => {
        isAway.current = !isActive
        if (!isActive) void goAway()
        else if (id && !OfflineStore.isOffline) void comeBack()
      }),
    [id, editing],
  )
  return isChecking
}
