import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { getFormResultLock, type LockHolder } from '#/data/queryapi/writes/formLocks'
import { onActiveChange } from '#/device/lifecycle'
import { t } from '#/foundation/texts/translator'
import { isServerId } from '#/offline/isServerId'
import { OfflineStore } from '#/offline/OfflineStore'
import { RouteStore } from '#/state/navigation/RouteStore'
import { AppStore } from '#/state/stores/AppStore'
import { MessageService } from '#/util/MessageService'
import type { ExistingFormResult, FormEditing } from '../editor/FormEditing'
import { readNewest } from '../results/newestResult'
import { FormLockManager } from './FormLockManager'

interface EditedResult {
  editing: FormEditing
  form: { id: number; title?: string }
  /** What the visit began with. */
  existing: ExistingFormResult | undefined
  isOffline: boolean
  isReadOnly: boolean
}

/**
 * Keeps others out of a result as long as this user edits it. In the background, and while the server hears nothing of
 * them, it is free; who comes back finds it as others have left it, with what they had answered themselves. Gives whether
 * that is being looked up.
 */
export function useFormLock({ editing, form, existing, isOffline, isReadOnly }: EditedResult): boolean {
  const { savedId } = editing
  // Only a result that the server has can be locked.
  const id = isServerId(savedId) && !isReadOnly ? Number(savedId) : undefined
  const [isChecking, setIsChecking] = useState(false)
  const [visit] = useState(() => RouteStore.actionId)
  /** Others may have written since it was read. */
  const wasAway = useRef(!!existing?.unsent)
  const [gaps, setGaps] = useState(0)

  const route = { id: form.id, form_result_id: savedId }
  /** False when somebody else has it: the user leaves it to them. */
  const yieldTo = (holder: LockHolder | null | undefined): boolean => {
    if (!holder || Number(holder.id) === Number(AppStore.user?.user_id)) return true
    editing.goOn(false)
    RouteStore.back()
    MessageService.addMessage({
      variant: 'warning',
      text: t('forms.lockedByOtherKickout', holder.type?.label ?? '', holder.full_name),
      onClick: () => RouteStore.push('/form/:id/inprogress/:form_result_id', route),
    })
    return false
  }
  const take = useEffectEvent(async () => {
    const outcome = await FormLockManager.createCurrentUsersLock({ id: id!, form, visit }, () => {
      wasAway.current = true
      setGaps((count) => count + 1)
    })
    return outcome !== 'refused' || yieldTo((await getFormResultLock(savedId))?.lock?.locked_by)
  })
  const comeBack = useEffectEvent(async () => {
    wasAway.current = false
    editing.pause()
    setIsChecking(true)
    const use = (await take()) ? await getFormResultLock(savedId) : undefined
    const isChanged = !!use && use.modified_time !== existing?.modified_time
    const newest = isChanged ? await readNewest(savedId) : null
    setIsChecking(false)
    if (!yieldTo(use?.lock?.locked_by)) return
    if (!newest || !editing.hasNews(newest)) return editing.goOn(!!use && (!isChanged || !!newest))
    await editing.handOver()
    RouteStore.push('/form/:id/inprogress/:form_result_id', route, undefined, true)
    RouteStore.removeFromStack({ depth: 2 })
  })
  const goAway = useEffectEvent(async () => {
    if (id && !OfflineStore.isOffline) editing.pause()
    await editing.saveSiteDiaryDraft()
    if (!OfflineStore.isOffline) await FormLockManager.cleanUp(visit)
  })

  useEffect(() => {
    if (!id) return
    if (isOffline) wasAway.current = true
    else if (wasAway.current) void comeBack()
    else void take()
  }, [id, isOffline, gaps])
  useEffect(() => {
    if (id) return () => void FormLockManager.cleanUp(visit)
  }, [id, visit])
  useEffect(
    () =>
      onActiveChange((isActive) => {
        if (!isActive) void goAway()
        else if (id && !OfflineStore.isOffline) void comeBack()
        else editing.goOn(false)
      }),
    [id, editing],
  )
  return isChecking
}
