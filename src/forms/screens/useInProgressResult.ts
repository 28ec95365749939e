import { useEffect, useState } from 'react'
import { draftOf } from '#/data/queryapi/offline/formDrafts'
import { getFormResult } from '#/data/queryapi/reads'
import type { FormResult } from '#/data/queryapi/records'
import { PagedStore } from '#/data/queryapi/stores/PagedStore'
import { OfflineStore } from '#/offline/OfflineStore'
import { RouteStore } from '#/state/navigation/RouteStore'
import { getFormResultLock } from '#/data/queryapi/writes/formLocks'
import { AppStore } from '#/state/stores/AppStore'
import type { ExistingFormResult } from '../editor/FormEditing'
import type { LockedByOther } from '../editor/FormResultEditor'
import { FormLockManager } from '../locks/FormLockManager'
import { openRepair } from './openRepair'

interface InProgressResult {
  /** Null when it can't be had. */
  result?: ExistingFormResult | null
  lockedByOther?: LockedByOther
}

/** "Refreshing" can be read. */
const SHOWN_MS = 500
const wait = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds))

function read(id: string): Promise<FormResult | null> {
  // As it is now, not as a list had it.
  PagedStore.formResults.flushCache()
  // Who has it on the device goes on with that.
  return getFormResult(id, { isQuiet: !!draftOf(id) })
}

/** What the worker has answered and the server doesn't know yet goes over what the server has. */
function withOwnAnswers(record: FormResult | null, id: string): ExistingFormResult | null {
  const draft = draftOf(id)
  return draft && (!record || draft.unsent || OfflineStore.isOffline)
    ? { ...record, ...draft }
    : (record as ExistingFormResult | null)
}

type LockState = Omit<LockedByOther, 'onRefresh'> | undefined

/** Takes the result for this user, unless somebody else is at it. */
async function lock(record: FormResult | null, visit: number): Promise<LockState> {
  if (!record) return undefined
  if (!record.in_progress) return { state: 'submittedWhileLocked' }
  if (OfflineStore.isOffline) return undefined
  const held = record.is_locked ? record.lock : null
  const { id, form } = record
  if (!held?.lockedBy) {
    const outcome = await FormLockManager.createCurrentUsersLock({ id, form, visit })
    if (outcome !== 'refused') return undefined
    return { state: 'locked', holder: (await getFormResultLock(id))?.lock?.locked_by }
  }
  if (Number(held.lockedBy.id) !== Number(AppStore.user?.user_id))
    return { state: 'locked', holder: held.lockedBy }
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

  useEffect(() => {
    let isCurrent = true
    if (openRepair(id)) return
    void (async () => {
      const record = await read(id)
      const locked = await lock(record, visit)
      if (!isCurrent) return
      setState(locked)
      setResult(withOwnAnswers(record, id))
    })()
    return () => {
      isCurrent = false
    }
  }, [id, visit])

  const onRefresh = async () => {
    setState((before) => before && { ...before, state: 'refreshingLock' })
    const [record] = await Promise.all([read(id), wait(SHOWN_MS)])
    // Without an answer it stays as it was.
    if (!record) return setState((before) => before && { ...before, state: 'locked' })
    const locked = await lock(record, visit)
    setState(locked)
    setResult(withOwnAnswers(record, id))
  }
  return { result, lockedByOther: state && { ...state, onRefresh: () => void onRefresh() } }
}
