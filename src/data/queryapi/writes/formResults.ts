import { AnalyticsTracker } from '#/state/analytics/AnalyticsTracker'
import type { EntityId } from '../stores/entityTypes'
import { PagedStore } from '../stores/PagedStore'
import { t } from '#/foundation/texts/translator'
import { getOfflineList } from '../offline/lists/updateOfflineList'
import { OfflineStore } from '#/offline/OfflineStore'
import { FormProgressStore } from '#/offline/progressStores'
import { queueOfflineAction } from '#/offline/queue/queueOfflineAction'
import type { FetchOptions } from '../../clients/ApiClient'
import type { ApiResult } from '../../clients/ApiResult'
import { getCommandClient } from '../../clients/clients'
import { mutationClient, type QueryResult } from '../../clients/GraphQLBatchClient'
import { filesNotStored } from './filesNotStored'
import { formResultMirror } from '../../formResultMirror'
import { createFormResultOffline, updateOfflineFormResult } from '../offline/formResults'
import { hasUnsentAttachments, uploadResultDataAttachments } from '../../resultAttachments'
import { graphqlString } from '../fragment'
import type { FormResultPayload, Position } from './payloads'
import { underOneName } from './underOneName'

type Saved = ApiResult<{ data: { id: number } }>

export const postFormResult = (
  formResult: FormResultPayload,
  fetchOptions?: FetchOptions,
  reportError = true,
): Promise<Saved> =>
  getCommandClient().post('/form-results', formResult, reportError, undefined, fetchOptions)

/** Nothing goes out before its files have: a result that names them by their place on the device has lost them. */
async function withFiles(
  formResult: FormResultPayload,
  send: (uploaded: FormResultPayload) => Promise<Saved>,
): Promise<Saved> {
  const result_data = await uploadResultDataAttachments(formResult.result_data, formResult.form.id)
  if (!hasUnsentAttachments(result_data)) return send({ ...formResult, result_data })
  return filesNotStored()
}

/** Without a connection the result is kept on the device, and the caller queues what is to become of it. */
export async function createFormResult(formResult: FormResultPayload): Promise<Saved> {
  if (!OfflineStore.isOffline)
    return underOneName(formResult, (options) =>
      withFiles(formResult, (uploaded) => postFormResult(uploaded, options)),
    )
  return { success: true, status: 200, body: { data: await createFormResultOffline(formResult) } }
}

/** For results that are on the server. */
export async function updateFormResult(formResult: FormResultPayload & { id: EntityId }): Promise<Saved> {
  const answer = await withFiles(formResult, (uploaded) =>
    getCommandClient().put(`/form-results/${formResult.id}`, uploaded),
  )
  if (answer.success) PagedStore.formResults.flushCache()
  return answer
}

/** References by their ids. */
export interface NewFormResultVersion {
  form_result: EntityId
  result_data: object[]
  geolocation?: Position | null
  asset?: EntityId | null
  client?: EntityId | null
  project?: EntityId | null
  supplier?: EntityId | null
  worker?: EntityId | null
  /** UTC, without an offset. */
  modified_time?: string
}

export interface NewVersionAnswer {
  FormResults?: { addNewVersion: { form_result_id: number } | null } | null
}

const addNewVersion = graphqlString`mutation addFormResultVersion($input: FormResultNewVersionInput!) {
  FormResults { addNewVersion(input: $input) { form_result_id } }
}`

export const sendFormResultVersion = (
  input: NewFormResultVersion,
  fetchOptions?: FetchOptions,
  reportError = true,
): Promise<QueryResult<NewVersionAnswer>> =>
  mutationClient.mutation({ query: addNewVersion, variables: { input } }, reportError, fetchOptions)

export async function addFormResultVersion(
  input: NewFormResultVersion,
  fetchOptions?: FetchOptions,
  reportError = true,
): Promise<NewVersionAnswer | undefined> {
  const answer = await sendFormResultVersion(input, fetchOptions, reportError)
  return answer.success ? answer.body : undefined
}

export const toNewVersion = (formResult: FormResultPayload & { id: EntityId }): NewFormResultVersion => ({
  asset: formResult.asset?.id,
  client: formResult.client?.id,
  form_result: formResult.id,
  result_data: formResult.result_data,
  geolocation: formResult.submit_location,
  project: formResult.project?.id,
  supplier: formResult.supplier?.id,
  worker: formResult.worker?.id,
})

interface VersionAnswer {
  success: boolean
  /** The new version's; the old one's when it failed. */
  id?: string
}

export async function submitFormResultVersion(
  formResult: FormResultPayload & { id: EntityId },
  fetchOptions?: FetchOptions,
  reportError = true,
): Promise<VersionAnswer> {
  const answer = await addFormResultVersion(toNewVersion(formResult), fetchOptions, reportError)
  const id = answer?.FormResults?.addNewVersion?.form_result_id
  return id ? { success: true, id: String(id) } : { success: false, id: String(formResult.id) }
}

export const formTitle = (title: string | undefined) => t('offline.formTitle', title ?? '')

/** An edit of a result that was submitted before. */
export async function saveFormResultVersion(
  formResult: FormResultPayload & { id: EntityId },
): Promise<VersionAnswer> {
  const answer = OfflineStore.isOffline
    ? await saveVersionOffline(formResult)
    : await underOneName(formResult, (options) => submitFormResultVersion(formResult, options))
  if (!answer.success) return answer
  await formResultMirror.updateCachedFormResult('editSubmittedFormResult', formResult)
  PagedStore.formResults.flushCache()
  return answer
}

async function saveVersionOffline(formResult: FormResultPayload): Promise<VersionAnswer> {
  const { id } = await updateOfflineFormResult(formResult)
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
  const answer = await mutationClient.mutation({
    query: deleteInProgress,
    variables: { input: { id: Number(id) } },
  })
  await FormProgressStore.remove(String(id))
  PagedStore.formResults.flushCache()
  return answer
}
