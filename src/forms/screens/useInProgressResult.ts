import { useEffect, useEffectEvent, useState } from 'react'
import { draftOf, takeUpInDraft, type EditedFormResult } from '#/data/queryapi/offline/formDrafts'
import { joinSaid, toKnown } from '#/data/queryapi/offline/formEdits'
import { getFormResult } from '#/data/queryapi/reads'
import type { FormResult } from '#/data/queryapi/records'
import { PagedStore } from '#/data/queryapi/stores/PagedStore'
import { getFormResultLock } from '#/data/queryapi/writes/formLocks'
import { tryReading } from '#/data/reading'
import { useIsHere } from '#/foundation/hooks'
import { OfflineStore } from '#/offline/OfflineStore'
import { RouteStore } from '#/state/navigation/RouteStore'
import { AppStore } from '#/state/stores/AppStore'
import { wait } from '#/util/wait'
import type { ExistingFormResult } from '../editor/FormEditing'
import type { LockedByOther } from '../editor/FormResultEditor'
import { FormLockManager } from '../locks/FormLockManager'
import { decideOn } from '../results/decideOn'
import { sendLeftForm } from '../results/sendLeftForm'

interface InProgressResult {
  /** Null when it can't be had. */
  result?: ExistingFormResult | null
  lockedByOther?: LockedByOther
}

/** "Refreshing" can be read. */
const SHOWN_MS = 500

/** As the server has it now; nothing when it does not say. */
async function readNewest(id: string): Promise<FormResult | null | undefined> {
  PagedStore.formResults.flushCache()
  if (OfflineStore.isOffline) return undefined
  const reading = await tryReading(getFormResult.anew(id))
  return reading.success ? (reading.data ?? null) : undefined
}

/** What the device has, for who can't ask: with what was answered here, if anything was. */
async function findHere(id: string): Promise<ExistingFormResult | null> {
  const draft = draftOf(id)
  if (draft) return draft
  const stored = await getFormResult(id, { isQuiet: true })
  return stored && ({ ...stored, known: toKnown(stored) } as ExistingFormResult)
}

/** What the worker has answered and the server doesn't know yet goes over what the server has. */
async function withOwnAnswers(record: FormResult, id: string): Promise<ExistingFormResult> {
  const draft = draftOf(id)
  const result: EditedFormResult = {
    ...(record as EditedFormResult),
    known: toKnown(record),
    unsent: undefined,
  }
  if (draft?.unsent) {
    const { known: before, unsent, in_progress } = draft
    const edit = { before, own: draft, newest: record }
    const { contested } = joinSaid(edit)
    const areTheirs = contested.length > 0 && (await decideOn(record.form)(contested))
    Object.assign(result, joinSaid(edit, areTheirs).said, { unsent, in_progress })
  }
  await takeUpInDraft(result)
  return { ...result, begunEmail: draft?.begunEmail } as ExistingFormResult
}

type LockState = Omit<LockedByOther, 'onRefresh'> | undefined

/** Takes the result for this user, unless somebody else is at it or has submitted it. */
async function lock(record: FormResult, visit: number): Promise<LockState> {
  // Who puts right what they have submitted themselves goes on.
  if (!record.in_progress && draftOf(record.id)?.in_progress !== false)
    return { state: 'submittedWhileLocked' }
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

  const take = async (record: FormResult | null | undefined) => {
    // Whoever has gone takes nothing from the others.
    if (!isHere()) return
    const locked = record ? await lock(record, visit) : undefined
    if (!isHere()) return
    const draft = draftOf(id)
    // What was answered here before somebody else has submitted it is not lost.
    if (locked?.state === 'submittedWhileLocked' && draft?.unsent) void sendLeftForm(draft)
    const found = !record ? await findHere(id) : locked ? record : await withOwnAnswers(record, id)
    if (!isHere()) return
    setState(locked)
    setResult(found as ExistingFormResult | null)
  }
  const takeFirst = useEffectEvent(take)
  useEffect(() => {
    void readNewest(id).then(takeFirst)
    return () => void FormLockManager.cleanUp(visit)
  }, [id, visit])

  const onRefresh = async () => {
    setState((before) => before && { ...before, state: 'refreshingLock' })
    const [record] = await Promise.all([readNewest(id), wait(SHOWN_MS)])
    // Without an answer it stays as it was.
    if (!record) return setState((before) => before && { ...before, state: 'locked' })
    await take(record)
  }
  return { result, lockedByOther: state && { ...state, onRefresh: () => void onRefresh() } }
}
