import { DateTime } from 'luxon'
import { Refusal } from '../../http'
import type { FormResult } from '../../world'
import type { Asked } from '../asked'
import type { SubjectKind, Subjects } from '../olderRecords'
import { heldLock } from '../views/forms'
import { ordersAround, orderOf } from '../visible'
import { storedAnswers } from './answers'
import { idOf, type Reference } from './timesheets'

/** Longer than the time between two refreshes by far, so that a lost one ends nothing. */
const LOCK_MINUTES = 3

export interface FormResultInput extends Partial<Record<SubjectKind, unknown>> {
  id?: number | string
  form?: Reference
  result_data?: Record<string, unknown>[]
  in_progress?: boolean
  order_id?: number | null
  order_resource_date_id?: number | string | null
  allocation?: Reference | null
  created_time?: string
  modified_time?: string
  email?: { from?: string; to?: string; subject?: string; message?: string }
}

export function saveFormResult(asked: Asked, input: FormResultInput): FormResult {
  const result = input.id ? changeFormResult(asked, Number(input.id), input) : addFormResult(asked, input)
  if (!result.inProgress) needSubjects(asked, result)
  const { email } = input
  if (email?.to)
    asked.mail(email.to, email.subject || asked.work.forms.need(result.formId).title, email.message ?? '')
  return result
}

/** An unfinished result may lack what its form asks for, a submitted one may not. */
function needSubjects({ work, older }: Asked, { id, formId }: FormResult) {
  const known: Subjects = older.formSubjects.get(id) ?? {}
  for (const subject of work.forms.need(formId).asksFor)
    if (subject !== 'geolocation' && !known[subject]) throw new Refusal(400, `The form needs a ${subject}`)
}

function addFormResult(asked: Asked, input: FormResultInput): FormResult {
  const { work, user, older } = asked
  const form = work.forms.need(idOf(input.form))
  const allocation = work.allocations.get(Number(input.order_resource_date_id ?? idOf(input.allocation)))
  const now = asked.now()
  const inProgress = input.in_progress ?? false
  const result = work.formResults.add({
    formId: form.id,
    allocationId: allocation?.id ?? null,
    orderId: allocation ? orderOf(asked, allocation).id : (input.order_id ?? null),
    answers: storedAnswers(asked, input.result_data),
    inProgress,
    createdAt: input.created_time ? asked.time(input.created_time) : now,
    createdBy: user.userId,
    modifiedAt: now,
    modifiedBy: user.userId,
    submittedAt: inProgress ? null : now,
    pastVersions: [],
    lock: null,
  })
  older.formSubjects.set(result.id, subjectsOf(input))
  return result
}

/** `asVersion` keeps who wrote the former one. */
export function changeFormResult(
  asked: Asked,
  id: number,
  input: FormResultInput,
  asVersion = false,
): FormResult {
  const { work, user, older } = asked
  const result = needFree(asked, id)
  const now = asked.now()
  const inProgress = input.in_progress ?? result.inProgress
  older.formSubjects.set(id, { ...older.formSubjects.get(id), ...subjectsOf(input) })
  return work.formResults.change(id, {
    ...(input.result_data && { answers: storedAnswers(asked, input.result_data) }),
    inProgress,
    modifiedAt: now,
    modifiedBy: user.userId,
    submittedAt: inProgress ? null : (result.submittedAt ?? now),
    ...(!inProgress && { lock: null }),
    ...(asVersion && {
      pastVersions: [...result.pastVersions, { createdAt: result.modifiedAt, createdBy: result.modifiedBy }],
    }),
  })
}

/** Only an unfinished one, and only by those who may write it. */
export function deleteInProgress(asked: Asked, id: number) {
  if (!needFree(asked, id).inProgress) throw new Refusal(409, 'This form has been submitted')
  asked.work.formResults.remove(id)
}

/** Only who holds a lock can keep it; one that has run out is taken anew. */
export function refreshLock(asked: Asked, id: number) {
  if (heldLock(needFree(asked, id))?.userId !== asked.user.userId)
    throw new Refusal(409, 'This form is not locked by you')
  return lock(asked, id)
}

/** Who finds a result free, or has it already, has it for some more minutes. */
export function lock(asked: Asked, id: number) {
  const { id: formResultId } = needFree(asked, id)
  const now = DateTime.utc()
  const time = (at: DateTime) => at.toFormat("yyyy-MM-dd'T'HH:mm:ss")
  const held = {
    userId: asked.user.userId,
    lockedAt: time(now),
    expiresAt: time(now.plus({ minutes: LOCK_MINUTES })),
  }
  asked.work.formResults.change(formResultId, { lock: held })
  return {
    id,
    form_result_id: id,
    locked_time: held.lockedAt,
    locked_by: held.userId,
    expired_time: held.expiresAt,
  }
}

export function unlock({ work, user }: Asked, id: number) {
  if (work.formResults.need(id).lock?.userId === user.userId) work.formResults.change(id, { lock: null })
  return { id }
}

function needFree(asked: Asked, id: number): FormResult {
  const { work, user } = asked
  const result = work.formResults.need(id)
  if (result.createdBy !== user.userId && !ordersAround(asked).has(result.orderId ?? 0))
    throw new Refusal(403, 'This form is not yours')
  const holder = heldLock(result)?.userId
  if (holder && holder !== user.userId) throw new Refusal(409, `${work.nameOf(holder)} is editing this form`)
  return result
}

const SUBJECTS = ['client', 'project', 'asset', 'supplier', 'worker', 'supervisor'] as const

/** Some callers send ids, others whole records. */
export function subjectsOf(input: object): Subjects {
  const sent = input as Record<string, unknown>
  return Object.fromEntries(
    SUBJECTS.filter((name) => sent[name] !== undefined).map((name) => {
      const { id = sent[name] } = Object(sent[name]) as { id?: unknown }
      return [name, id === null ? null : Number(id)]
    }),
  )
}
