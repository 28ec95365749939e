import { isServerId } from '#/offline/isServerId'
import { currentId } from '#/offline/adoptedIds'
import { operationsOf } from '#/offline/queue/lookups'
import { recordName } from '#/offline/queue/operationKinds'
import { markAsFixed } from '#/offline/queue/queueOfflineAction'
import { contextOf } from '#/offline/queue/running'
import { FormProgressStore } from '#/offline/progressStores'
import { isTabInUse } from '#/offline/tabInUse'
import { makeFormattedDate } from '#/util/dates'
import { nextMillisId } from '#/util/ids'
import { sessionVar } from '#/util/sessionVar'
import { getForm } from '../reads/forms'
import type { FormResult } from '../records'
import type { EntityId } from '../stores/entityTypes'
import type { FormResultPayload } from '../writes/payloads'
import { withKnownPlaces, withStoredPaths, type StoredPaths } from '#/data/files/resultAttachments'
import { knownWith, type Brought, type Said } from './formEdits'
import { unsentRecords } from './lists/keepUnsent'
import { updateIfThereIsRoom } from './lists/updateOfflineList'

/** A form result while it is filled in; one that the server doesn't know has an id of the device's from the start. */
export interface EditedFormResult extends FormResultPayload {
  id: EntityId
  /** Names this state of the answers as long as the server does not have it. */
  unsent?: number
  /**
   * What the server had when the answers that it lacks began; nothing where it had none. It stays with them until the server
   * has them all, through queue, repair, a second correction and a new start, and is all that they are compared with.
   */
  known?: Said
  /** What is written of the e-mail that shall go out with the submission. */
  begunEmail?: object
}

export const draftOf = (id: EntityId): EditedFormResult | undefined =>
  FormProgressStore.get(String(id))?.item as EditedFormResult | undefined

/** When the user began it. */
const createdTimeOf = (id: EntityId): string =>
  FormProgressStore.get(String(id))?.createdTime ?? makeFormattedDate().as('apiPost')

const numberOrNull = (id: EntityId | null | undefined) => (id ? Number(id) : null)

async function keep(formResult: EditedFormResult): Promise<void> {
  const id = currentId(formResult.id)
  const { form, order_id, order_resource_date_id } = formResult
  await FormProgressStore.update(id, {
    createdTime: formResult.created_time!,
    id: form.id,
    title: form.title ?? (await getForm(form.id))?.title ?? '',
    // What the server reads back does not name it.
    orderId: numberOrNull(order_id ?? FormProgressStore.get(String(id))?.orderId),
    allocationId: numberOrNull(order_resource_date_id),
    item: { ...formResult, id: isServerId(id) ? Number(id) : id },
  })
}

const givenUp = sessionVar(() => new Set<string>())

/** The user deletes it: what is still on its way to it comes to nothing. Gives what takes that back. */
export function giveUpForm(id: EntityId): () => void {
  const ids = givenUp()
  ids.add(String(id))
  for (const change of operationsOf(recordName('form', id))) markAsFixed(contextOf(change).queueId)
  return () => void ids.delete(String(id))
}
export const isGivenUp = (id: EntityId): boolean => givenUp().has(currentId(id))

interface KeptDraft {
  draft: EditedFormResult
  /** Why it lies in memory only. */
  problem?: unknown
}

/** With the moment in which it was begun: a result is known again by that when the answer to its first try was lost. */
async function tryToKeep(formResult: EditedFormResult): Promise<KeptDraft> {
  const created_time = formResult.created_time ?? createdTimeOf(currentId(formResult.id))
  const draft = { ...formResult, created_time }
  try {
    await keep(draft)
    return { draft }
  } catch (problem) {
    console.error('[gt]: Unable to keep a form on the device:', problem)
    return { draft, problem }
  }
}

/** Keeps what the server does not have yet, under the result's id. */
export function saveFormDraft(formResult: EditedFormResult): Promise<KeptDraft> {
  const draft = draftOf(currentId(formResult.id))
  const { known, begunEmail = draft?.begunEmail } = formResult
  const result_data = withKnownPlaces(formResult.form.id, formResult.result_data)
  const unsent = nextMillisId()
  return tryToKeep({ ...formResult, result_data, known: draft ? draft.known : known, begunEmail, unsent })
}

/** What is written of the e-mail lies with the answers, and is no answer itself. */
export async function keepBegunEmail(formResult: EditedFormResult, begunEmail: object): Promise<void> {
  await tryToKeep({ ...formResult, ...draftOf(formResult.id), begunEmail })
}

/** What the server has refused is gone on with as any other draft. */
export async function restoreDraft(refused: EditedFormResult): Promise<void> {
  const id = currentId(refused.id)
  if (!draftOf(id)?.unsent) await tryToKeep({ ...refused, id, unsent: nextMillisId() })
}

/** The page shows the newest record with the user's own answers: they are compared with that one from now on. */
export async function takeUpInDraft(formResult: EditedFormResult): Promise<void> {
  const draft = draftOf(formResult.id)
  if (draft) await tryToKeep({ ...draft, ...formResult })
}

type Kept = Said & Pick<EditedFormResult, 'known'>

/** What was handed in without a connection, and waits in the queue. The draft may go on from an older state. */
const changeHandedIn = async (id: EntityId, change: <Result extends Kept>(result: Result) => Result) => {
  if (!unsentRecords().has(recordName('form', id))) return
  await updateIfThereIsRoom('formResults', (rows) =>
    rows.map((row) => (String(row.id) === String(id) ? change(row as FormResult & Kept) : row)),
  )
}

/** `isSubmitted`: somebody else has submitted the result. */
interface Taken extends Brought {
  isSubmitted?: boolean
}

/** The server has these answers of a draft now. `unsent`: the state that they are; what was answered since is still to come. */
export async function noteDraftAsSent(id: EntityId, taken: Taken, unsent?: number): Promise<void> {
  const draft = draftOf(id)
  // Another tab goes on with it, and looks for itself.
  if (!draft || !isTabInUse()) return
  const isAll = draft.unsent === unsent
  if (isAll && taken.isSubmitted)
    return void (await FormProgressStore.remove(String(id)).catch(console.error))
  await tryToKeep({
    ...draft,
    known: knownWith(taken, draft.known),
    unsent: isAll ? undefined : draft.unsent,
  })
}

/** The same for what was handed in: a correction may wait behind it. */
export const noteHandedInAsSent = (id: EntityId, taken: Taken): Promise<void> =>
  changeHandedIn(id, (result) => ({ ...result, known: knownWith(taken, result.known) }))

/** Where the files of a result lie by now: none goes twice, and one may have left the device when the result is sent again. */
export async function noteStoredFiles(id: EntityId, stored: StoredPaths): Promise<void> {
  const change = <Result extends Said>(result: Result): Result => ({
    ...result,
    result_data: withStoredPaths(result.result_data, stored),
  })
  const draft = draftOf(id)
  if (draft) await tryToKeep(change(draft))
  await changeHandedIn(id, change)
}
