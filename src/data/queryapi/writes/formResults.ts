import { AnalyticsTracker } from '#/state/analytics/AnalyticsTracker'
import type { EntityId } from '../stores/entityTypes'
import { PagedStore } from '../stores/PagedStore'
import { whileSessionLasts } from '#/state/session'
import { sessionVar } from '#/util/sessionVar'
import { t } from '#/foundation/texts/translator'
import { getOfflineList } from '../offline/lists/updateOfflineList'
import { OfflineStore } from '#/offline/OfflineStore'
import { FormProgressStore } from '#/offline/progressStores'
import { queueOfflineAction } from '#/offline/queue/queueOfflineAction'
import type { FetchOptions } from '../../clients/ApiClient'
import { notSent, type ApiResult } from '../../clients/ApiResult'
import { getCommandClient } from '../../clients/clients'
import { mutationClient, type QueryResult } from '../../clients/GraphQLBatchClient'
import { filesNotStored } from './filesNotStored'
import { formResultMirror } from '../../formResultMirror'
import { createFormResultOffline, updateOfflineFormResult } from '../offline/formResults'
import {
  hasUnsentAttachments,
  uploadResultDataAttachments,
  withStoredPaths,
  type StoredPaths,
} from '../../resultAttachments'
import { graphqlString } from '../fragment'
import type { FormResultPayload, NewFormResultVersion, NewVersionAnswer, Reference } from './payloads'
import { nameOfUnanswered, underOneName } from './underOneName'
import { findFormResult, findFormResultVersion, unlessArrived } from './unlessArrived'

type Saved = ApiResult<{ data: { id: number } }>

export const postFormResult = (
  formResult: FormResultPayload,
  fetchOptions?: FetchOptions,
  reportError = true,
): Promise<Saved> =>
  unlessArrived(
    fetchOptions,
    async () => (formResult.id ? undefined : findFormResult(formResult)),
    () => getCommandClient().post('/form-results', formResult, reportError, undefined, fetchOptions),
  )

export interface SendOptions {
  /** Under which the server has a new record once, however often it arrives; else records that say the same are one. */
  name?: string
  /** An earlier try may have arrived, with older answers. */
  isRepeated?: boolean
  /** The places of the files that were uploaded; takes those of further ones, so that none need go twice. */
  stored?: StoredPaths
  /** A dialog tells of a failure. */
  reportError?: boolean
}

/** Nothing goes out before its files have: a result that names them by their place on the device has lost them. */
async function withFiles<Answer extends { success: boolean }>(
  formResult: FormResultPayload,
  send: (uploaded: FormResultPayload) => Promise<Answer>,
  { stored, reportError }: SendOptions = {},
): Promise<Answer | ApiResult<never>> {
  const { result_data: answers, form } = formResult
  const known = stored ? withStoredPaths(answers, stored) : answers
  const sent = await whileSessionLasts(async (here) => {
    const result_data = await here(uploadResultDataAttachments(known, form.id, stored))
    if (!hasUnsentAttachments(result_data)) return here(send({ ...formResult, result_data }))
    return filesNotStored(reportError)
  })
  return sent ?? notSent
}

/** Without a connection the result is kept on the device, and the caller queues what is to become of it. */
export async function createFormResult(
  formResult: FormResultPayload,
  options: SendOptions = {},
): Promise<Saved> {
  if (OfflineStore.isOffline)
    return { success: true, status: 200, body: { data: await createFormResultOffline(formResult) } }
  const { name, isRepeated, reportError } = options
  const send = (named: FetchOptions) =>
    withFiles(formResult, (uploaded) => postFormResult(uploaded, named, reportError), options)
  return name ? send({ idempotencyKey: name, isRepeated }) : underOneName(formResult, send)
}

/** For results that are on the server. */
export async function updateFormResult(
  formResult: FormResultPayload & { id: EntityId },
  options: SendOptions = {},
): Promise<Saved> {
  const send = (uploaded: FormResultPayload): Promise<Saved> =>
    getCommandClient().put(`/form-results/${formResult.id}`, uploaded, options.reportError)
  const answer = await withFiles(formResult, send, options)
  if (answer.success) PagedStore.formResults.flushCache()
  return answer
}

const addNewVersion = graphqlString`mutation addFormResultVersion($input: FormResultNewVersionInput!) {
  FormResults { addNewVersion(input: $input) { form_result_id } }
}`

export const sendFormResultVersion = (
  input: NewFormResultVersion,
  fetchOptions?: FetchOptions,
  reportError = true,
): Promise<QueryResult<NewVersionAnswer>> =>
  unlessArrived<NewVersionAnswer, QueryResult<NewVersionAnswer>>(
    fetchOptions,
    () => findFormResultVersion(input),
    () => mutationClient.mutation({ query: addNewVersion, variables: { input } }, reportError, fetchOptions),
  )

/** Null empties the answer, what is absent stays. */
const idOf = (reference: Reference | null | undefined) => reference && reference.id

export const toNewVersion = (formResult: FormResultPayload & { id: EntityId }): NewFormResultVersion => ({
  asset: idOf(formResult.asset),
  client: idOf(formResult.client),
  form_result: formResult.id,
  result_data: formResult.result_data,
  geolocation: formResult.submit_location,
  project: idOf(formResult.project),
  supplier: idOf(formResult.supplier),
  worker: idOf(formResult.worker),
})

/** For results that are on the server; the former answers stay as a version of their own. */
export const addFormResultVersion = (
  formResult: FormResultPayload & { id: EntityId },
  options: SendOptions = {},
): Promise<QueryResult<NewVersionAnswer>> =>
  withFiles(
    formResult,
    (uploaded) =>
      sendFormResultVersion(
        toNewVersion({ ...uploaded, id: formResult.id }),
        options.name ? { idempotencyKey: options.name, isRepeated: options.isRepeated } : undefined,
        options.reportError,
      ),
    options,
  )

interface VersionAnswer {
  success: boolean
  /** The new version's; the old one's when it failed. */
  id?: string
}

export const formTitle = (title: string | undefined) => t('offline.formTitle', title ?? '')

/** An edit of a result that was submitted before. */
export async function saveFormResultVersion(
  formResult: FormResultPayload & { id: EntityId },
): Promise<VersionAnswer> {
  const answer = OfflineStore.isOffline
    ? await saveVersionOffline(formResult)
    : await saveVersionOnline(formResult)
  if (!answer.success) return answer
  await formResultMirror.updateCachedFormResult('editSubmittedFormResult', formResult)
  PagedStore.formResults.flushCache()
  return answer
}

/** The files of versions that had no answer: sent again, a version names the same ones. */
const uploaded = sessionVar<StoredPaths>(() => new Map())

async function saveVersionOnline(formResult: FormResultPayload & { id: EntityId }): Promise<VersionAnswer> {
  // Sent again it says the same, but for the time of the edit.
  const answer = await underOneName(toNewVersion(formResult), ({ idempotencyKey: name, isRepeated }) =>
    addFormResultVersion(formResult, { name, isRepeated, stored: uploaded() }),
  )
  if (answer.success) uploaded().clear()
  const id = answer.body?.FormResults?.addNewVersion?.form_result_id
  return answer.success && id
    ? { success: true, id: String(id) }
    : { success: false, id: String(formResult.id) }
}

async function saveVersionOffline(formResult: FormResultPayload & { id: EntityId }): Promise<VersionAnswer> {
  const sentAs = nameOfUnanswered(toNewVersion(formResult))
  const result_data = withStoredPaths(formResult.result_data, uploaded())
  const { id } = await updateOfflineFormResult({ ...formResult, result_data })
  const { form } = formResult
  const title = form.title ?? (await getOfflineList('forms'))?.find((stored) => stored.id === form.id)?.title
  await queueOfflineAction({ action: 'formUpdate', entityId: String(id), title: formTitle(title), sentAs })
  return { success: true }
}

const deleteInProgress = graphqlString`mutation deleteInProgressForm($input: FormResultDeleteInput!) {
  FormResults { deleteInProgressForm(input: $input) { id } }
}`

export async function deleteInProgressForm(id: EntityId): Promise<QueryResult<unknown>> {
  AnalyticsTracker.track('DeleteSavedForm')
  const answer = await mutationClient.mutation({
    query: deleteInProgress,
    variables: { input: { id: Number(id) } },
  })
  await FormProgressStore.remove(String(id))
  PagedStore.formResults.flushCache()
  return answer
}
