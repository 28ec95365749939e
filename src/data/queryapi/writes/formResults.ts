import { AnalyticsTracker } from '#/state/analytics/AnalyticsTracker'
import type { EntityId } from '../stores/entityTypes'
import { PagedStore } from '../stores/PagedStore'
import { inThisSession, SessionOver, whileSessionLasts } from '#/state/session'
import { sessionVar } from '#/util/sessionVar'
import { t } from '#/foundation/texts/translator'
import { getOfflineList } from '../offline/lists/updateOfflineList'
import { unsentRecords } from '../offline/lists/keepUnsent'
import { OfflineStore } from '#/offline/OfflineStore'
import { inUseFromNow } from '#/offline/tabInUse'
import { FormProgressStore } from '#/offline/progressStores'
import { isServerId } from '#/offline/isServerId'
import { recordName } from '#/offline/queue/operationKinds'
import { queueOfflineAction } from '#/offline/queue/queueOfflineAction'
import { repeatable } from '../../clients/ApiClient'
import { failed, NOT_SENT, success, type ApiResult } from '../../clients/ApiResult'
import { mutationClient, type QueryResult } from '../../clients/GraphQLBatchClient'
import { filesNotStored } from './filesNotStored'
import { formResultMirror } from '../../formResultMirror'
import { giveUpForm, noteStoredFiles, type EditedFormResult } from '../offline/formDrafts'
import { toKnown, type Said } from '../offline/formEdits'
import { updateOfflineFormResult } from '../offline/formResults'
import {
  hasUnsentAttachments,
  uploadResultDataAttachments,
  withStoredPaths,
  type StoredPaths,
} from '#/data/files/resultAttachments'
import { nextMillisId } from '#/util/ids'
import { graphqlString } from '../fragment'
import { changeFormResult, toSent, type Changed, type ChangeOptions } from './formChange'
import { sendNewFormResult } from './newFormResult'
import type { FormResultPayload } from './payloads'

/** Where a result is by now. `before`: what the server had of the user's answers. */
interface Brought extends Partial<Changed> {
  data: { id: number }
  before?: Said
}
/** `sent`: the answers that the server has by now, to compare later ones with. */
type Saved = ApiResult<Brought & { sent: Said }>

export interface SendOptions extends ChangeOptions {
  /** The places of the files that were uploaded; takes those of further ones, so that none need go twice. */
  stored?: StoredPaths
  /** A dialog tells of a failure. */
  reportError?: boolean
  /** Notes the id that a new result has at the server, and what the server has of it. */
  adopt?: (newId: number, had: Said) => Promise<unknown>
}

/** Nothing goes out before its files have: a result that names them by their place on the device has lost them. */
async function withFiles(
  edited: EditedFormResult,
  send: (uploaded: FormResultPayload) => Promise<ApiResult<Brought>>,
  { stored = new Map(), reportError }: SendOptions,
): Promise<Saved> {
  // What is the device's own stays here.
  const { known, unsent: _unsent, begunEmail: _email, ...formResult } = edited
  const { id, result_data: answers, form } = formResult
  const isInUse = inUseFromNow()
  const sent = await whileSessionLasts(async (here) => {
    const { size } = stored
    const result_data = await here(
      uploadResultDataAttachments(withStoredPaths(answers, stored), form.id, stored),
    )
    // By now another tab may have brought it there.
    if (!isInUse()) return undefined
    // A file is known by its place: it must be the same when the answer to this gets lost.
    if (stored.size > size) await here(noteStoredFiles(id, stored))
    if (hasUnsentAttachments(result_data)) return filesNotStored(reportError)
    const answer = await here(send({ ...formResult, result_data }))
    return answer.success
      ? success({ before: known, ...answer.body, sent: toKnown({ ...formResult, result_data }) })
      : answer
  })
  // The user who asked has gone, or goes on in another tab: there is nobody to tell why.
  return sent ?? failed(NOT_SENT, new SessionOver())
}

const sendingOf = ({ sending, reportError }: SendOptions) => ({ isQuiet: reportError === false, ...sending })

async function change(
  result: FormResultPayload,
  id: EntityId,
  known: Said | undefined,
  options: SendOptions,
): Promise<ApiResult<Brought>> {
  const sending = sendingOf(options)
  const answer = await changeFormResult({ ...result, id }, known, { ...options, sending })
  if (answer.success) PagedStore.formResults.flushCache()
  return answer.success ? success({ ...answer.body, data: { id: answer.body.id } }) : answer
}

/** `draft`: its id on the device. */
export async function createFormResult(
  formResult: FormResultPayload,
  draft: EntityId = nextMillisId(),
  options: SendOptions = {},
): Promise<Saved> {
  const create = async (result: FormResultPayload): Promise<ApiResult<Brought>> => {
    const here = inThisSession()
    const { id: _id, ...uploaded } = result
    const answer = await here(
      sendNewFormResult(uploaded, {
        ...sendingOf(options),
        draft: String(draft),
        note: async ({ body: { data, had } }) => options.adopt?.(data.id, had ?? toKnown(uploaded)),
      }),
    )
    if (!answer.success) return answer
    const { had } = answer.body
    const before = toKnown(had ?? uploaded)
    if (!had || JSON.stringify(had) === JSON.stringify(toSent(uploaded)))
      return success({ ...answer.body, before })
    const changed = await here(change(uploaded, answer.body.data.id, had, { ...options, sending: undefined }))
    return changed.success ? success({ ...changed.body, before }) : changed
  }
  return withFiles({ ...formResult, id: draft }, create, options)
}

/** For results that are on the server. */
export const updateFormResult = (formResult: EditedFormResult, options: SendOptions = {}): Promise<Saved> => {
  const { id, known } = formResult
  return withFiles(formResult, (uploaded) => change(uploaded, id, known, options), options)
}

/** Whether the server has it yet or not. What somebody has deleted meanwhile comes back only for who hands it in. */
export async function bringFormResult(result: EditedFormResult, options: SendOptions): Promise<Saved> {
  const here = inThisSession()
  if (isServerId(result.id)) {
    const answer = await here(updateFormResult(result, options))
    if (answer.status !== 404 || result.in_progress !== false) return answer
  }
  return here(createFormResult({ ...result, created_by: undefined }, result.id, options))
}

/** The same, and the former answers stay as a version of their own. */
export const submitFormResultVersion = (
  formResult: EditedFormResult,
  options: SendOptions = {},
): Promise<Saved> => updateFormResult(formResult, { ...options, asVersion: true })

interface VersionAnswer {
  success: boolean
  /** The new version's; the old one's when it failed. */
  id?: string
  /** Why it failed. */
  error?: unknown
}

export const formTitle = (title: string | undefined) => t('offline.formTitle', title ?? '')

/** An edit of a result that was submitted before. What waits for it in the queue goes first. */
export async function saveFormResultVersion(
  formResult: EditedFormResult,
  { isLeaving, ...options }: Pick<SendOptions, 'decide' | 'reportError'> & { isLeaving?: boolean } = {},
): Promise<VersionAnswer> {
  const waits = OfflineStore.isOffline || isLeaving || unsentRecords().has(recordName('form', formResult.id))
  const answer = waits ? await saveVersionOffline(formResult) : await saveVersionOnline(formResult, options)
  if (!answer.success) return answer
  await formResultMirror.updateCachedFormResult('editSubmittedFormResult', formResult)
  PagedStore.formResults.flushCache()
  return answer
}

/** The files of versions that had no answer: sent again, a version names the same ones. */
const uploaded = sessionVar<StoredPaths>(() => new Map())

async function saveVersionOnline(formResult: EditedFormResult, options: SendOptions): Promise<VersionAnswer> {
  const answer = await submitFormResultVersion(formResult, { ...options, stored: uploaded() })
  if (!answer.success) return { success: false, id: String(formResult.id), error: answer.error }
  uploaded().clear()
  return { success: true, id: String(answer.body.data.id) }
}

async function saveVersionOffline(formResult: EditedFormResult): Promise<VersionAnswer> {
  const result_data = withStoredPaths(formResult.result_data, uploaded())
  const { id } = await updateOfflineFormResult({ ...formResult, result_data })
  const { form } = formResult
  const title = form.title ?? (await getOfflineList('forms'))?.find((stored) => stored.id === form.id)?.title
  await queueOfflineAction({ action: 'formUpdate', entityId: String(id), title: formTitle(title) })
  return { success: true }
}

const deleteInProgress = graphqlString`mutation deleteInProgressForm($input: FormResultDeleteInput!) {
  FormResults { deleteInProgressForm(input: $input) { id } }
}`

export async function deleteInProgressForm(id: EntityId): Promise<QueryResult<unknown>> {
  AnalyticsTracker.track('DeleteSavedForm')
  const takeBack = giveUpForm(id)
  const answer = await mutationClient.mutation(
    { query: deleteInProgress, variables: { input: { id: Number(id) } } },
    true,
    repeatable,
  )
  if (!answer.success) takeBack()
  await FormProgressStore.remove(String(id))
  PagedStore.formResults.flushCache()
  return answer
}
