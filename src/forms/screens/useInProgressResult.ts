import { useEffect, useEffectEvent, useState } from 'react'
import { draftOf } from '#/data/queryapi/offline/formDrafts'
import { getFormResult } from '#/data/queryapi/reads'
import type { FormResult } from '#/data/queryapi/records'
import { getFormResultLock } from '#/data/queryapi/writes/formLocks'
import { useIsHere } from '#/foundation/hooks'
import { RouteStore } from '#/state/navigation/RouteStore'
import { isMe } from '#/state/isMe'
import { wait } from '#/util/wait'
import type { ExistingFormResult } from '../editor/FormEditing'
import type { LockedByOther } from '../editor/FormResultEditor'
import { FormLockManager } from '../locks/FormLockManager'
import { findHere, isClosed, readNewest, withOwnAnswers } from '../results/openResult'
import { isSubmissionWaiting } from '../results/repairOf'
import { restoreRefused } from '../results/restoreRefused'
import { sendLeftForm } from '../results/sendLeftForm'

interface InProgressResult {
  /** Null when it can't be had. */
  result?: ExistingFormResult | null
  lockedByOther?: LockedByOther
}

/** "Refreshing" can be read. */
const SHOWN_MS = 500

type LockState = Omit<LockedByOther, 'onRefresh'> | undefined

/** Takes the result for this user, unless somebody else is at it or has submitted it. */
async function lock(record: FormResult, visit: number): Promise<LockState> {
  if (isClosed(record)) return { lockBannerType: 'submittedWhileLocked' }
  const held = record.is_locked ? record.lock : null
  const { id, form } = record
  if (!held?.lockedBy) {
    const outcome = await FormLockManager.createCurrentUsersLock({ id, form, visit })
    if (outcome !== 'refused') return undefined
    return { lockBannerType: 'locked', holder: (await getFormResultLock(id))?.lock?.locked_by }
  }
  if (!isMe(held.lockedBy)) return { lockBannerType: 'locked', holder: held.lockedBy }
  await FormLockManager.adopt(
    {
      id: held.id,
      form_result_id: id,
      locked_time: held.lockedTime ?? '',
      expired_time: held.expiredTime ?? '',
      locked_by: held.lockedBy.id,
    },
    { id, form, visit },
  )
  return undefined
}

/** An unfinished result of the server, and whether this user may go on with it. */
export function useInProgressResult(id: string): InProgressResult {
  const [result, setResult] = useState<ExistingFormResult | null>()
  const [state, setState] = useState<LockState>()
  const [visit] = useState(() => RouteStore.actionId)
  const isHere = useIsHere()

  const take = async (record: FormResult | null | undefined) => {
    // Whoever has gone takes nothing from the others.
    if (!isHere()) return
    const locked = record ? await lock(record, visit) : undefined
    if (!isHere()) return
    const draft = draftOf(id)
    // What was answered here before somebody else has submitted it is not lost.
    if (locked?.lockBannerType === 'submittedWhileLocked' && draft?.unsent) void sendLeftForm(draft)
    // What was submitted here is shown as it will be.
    const waiting = isSubmissionWaiting(id) ? await getFormResult(id, { isQuiet: true }) : null
    const shown = locked && (waiting ?? record)
    const found = shown ?? (record ? await withOwnAnswers(record, id) : await findHere(id))
    if (!isHere()) return
    setState(locked)
    setResult(found as ExistingFormResult | null)
  }
  const takeFirst = useEffectEvent(take)
  useEffect(() => {
    void restoreRefused(id)
      .then(() => readNewest(id))
      .then(takeFirst)
    return () => void FormLockManager.cleanUp(visit)
  }, [id, visit])

  const onRefresh = async () => {
    setState((before) => before && { ...before, lockBannerType: 'refreshingLock' })
    const [record] = await Promise.all([readNewest(id), wait(SHOWN_MS)])
    // Without an answer it stays as it was.
    if (!record) return setState((before) => before && { ...before, lockBannerType: 'locked' })
    await take(record)
  }
  return { result, lockedByOther: state && { ...state, onRefresh: () => void onRefresh() } }
}
