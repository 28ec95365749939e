import { useEffect, useEffectEvent, useState } from 'react'
import { draftOf } from '#/data/queryapi/offline/formDrafts'
import { toKnown } from '#/data/queryapi/offline/formEdits'
import type { FormResult } from '#/data/queryapi/records'
import { useIsHere } from '#/foundation/hooks'
import { OfflineStore } from '#/offline/OfflineStore'
import { RouteStore } from '#/state/navigation/RouteStore'
import { getFormResultLock } from '#/data/queryapi/writes/formLocks'
import { AppStore } from '#/state/stores/AppStore'
import type { ExistingFormResult } from '../editor/FormEditing'
import type { LockedByOther } from '../editor/FormResultEditor'
import { FormLockManager } from '../locks/FormLockManager'
import { overOthers, readNewest } from '../results/newestResult'
import { openRepair } from './openRepair'
import { wait } from '#/util/wait'

interface InProgressResult {
  /** Null when it can't be had. */
  result?: ExistingFormResult | null
  lockedByOther?: LockedByOther
}

/** "Refreshing" can be read. */
const SHOWN_MS = 500
// Who has it on the device goes on with that.
const read = (id: string) => readNewest(id, { isQuiet: !!draftOf(id) })

/** What the worker has answered and the server doesn't know yet goes over what the server has. */
async function withOwnAnswers(record: FormResult | null, id: string): Promise<ExistingFormResult | null> {
  const draft = draftOf(id)
  if (!draft || (record && !draft.unsent && !OfflineStore.isOffline))
    return record as ExistingFormResult | null
  const { known } = draft
  if (!record || !known || OfflineStore.isOffline) return { ...record, ...draft }
  const said = await overOthers(known, draft, record)
  return { ...record, ...draft, ...said, known: toKnown(record) }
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
  const isHere = useIsHere()

  const take = async (record: FormResult | null) => {
    // Whoever has gone takes nothing from the others.
    if (!isHere()) return
    const locked = await lock(record, visit)
    if (!isHere()) return
    const found = locked ? (record as ExistingFormResult) : await withOwnAnswers(record, id)
    if (!isHere()) return
    setState(locked)
    setResult(found)
  }
  const takeFirst = useEffectEvent(take)
  useEffect(() => {
    if (openRepair(id)) return
    void read(id).then(takeFirst)
    return () => void FormLockManager.cleanUp(visit)
  }, [id, visit])

  const onRefresh = async () => {
    setState((before) => before && { ...before, state: 'refreshingLock' })
    const [record] = await Promise.all([read(id), wait(SHOWN_MS)])
    // Without an answer it stays as it was.
    if (!record) return setState((before) => before && { ...before, state: 'locked' })
    await take(record)
  }
  return { result, lockedByOther: state && { ...state, onRefresh: () => void onRefresh() } }
}
