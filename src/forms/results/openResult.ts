import { draftOf, takeUpInDraft, type EditedFormResult } from '#/data/queryapi/offline/formDrafts'
import { joinSaid, toKnown, type Said } from '#/data/queryapi/offline/formEdits'
import { recogniseForm } from '#/data/queryapi/offline/recogniseForm'
import { getFormResult } from '#/data/queryapi/reads'
import type { FormResult } from '#/data/queryapi/records'
import { PagedStore } from '#/data/queryapi/stores/PagedStore'
import { knownIn } from '#/data/queryapi/writes/formChange'
import { tryReading } from '#/data/reading/reading'
import { OfflineStore } from '#/offline/OfflineStore'
import type { ExistingFormResult } from '../editor/FormEditing'
import { decideOn } from './decideOn'
import { isSubmissionWaiting } from './repairOf'

/** What the server was known to have of the user's answers when a record was asked for. */
const knownWhenAsked = new WeakMap<FormResult, Said | undefined>()

/** As the server has it now; nothing when it does not say. */
export async function readNewest(id: string): Promise<FormResult | null | undefined> {
  PagedStore.formResults.flushCache()
  if (OfflineStore.isOffline) return undefined
  const known = draftOf(id)?.known
  const reading = await tryReading(getFormResult.anew(id))
  if (!reading.success) return undefined
  if (reading.data) {
    knownWhenAsked.set(reading.data, known)
    await recogniseForm(reading.data)
  }
  return reading.data ?? null
}

/** Nobody goes on with it: it is submitted, or will be. Who puts right what they have submitted themselves does. */
export const isClosed = ({ id, in_progress }: FormResult): boolean =>
  isSubmissionWaiting(id) || (!in_progress && draftOf(id)?.in_progress !== false)

/** What the device has, for who can't ask: with what was answered here, if anything was. */
export async function findHere(id: string): Promise<ExistingFormResult | null> {
  const draft = draftOf(id)
  if (draft) return draft
  const stored = await getFormResult(id, { isQuiet: true })
  return stored && ({ ...stored, known: toKnown(stored) } as ExistingFormResult)
}

/** What the worker has answered and the server doesn't know yet goes over what the server has. */
export async function withOwnAnswers(record: FormResult, id: string): Promise<ExistingFormResult> {
  const draft = draftOf(id)
  const result: EditedFormResult = {
    ...(record as EditedFormResult),
    known: toKnown(record),
    unsent: undefined,
  }
  if (draft?.unsent) {
    const { known, unsent, in_progress } = draft
    const edit = { before: await knownIn(record, id, known), own: draft, newest: record }
    const { contested } = joinSaid(edit)
    const areTheirs = contested.length > 0 && (await decideOn(record.form)(contested))
    Object.assign(result, joinSaid(edit, areTheirs).said, { unsent, in_progress })
  }
  const latest = draftOf(id)
  if (latest && knownWhenAsked.has(record) && latest.known !== knownWhenAsked.get(record)) {
    // The queue has brought answers there since.
    const newest = await readNewest(id)
    return newest ? withOwnAnswers(newest, id) : latest
  }
  await takeUpInDraft(result)
  return { ...result, begunEmail: draft?.begunEmail } as ExistingFormResult
}
