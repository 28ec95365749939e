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
import { repeatable, type Once } from '../../clients/ApiClient'
import { notSent, success, type ApiResult } from '../../clients/ApiResult'
import { getCommandClient } from '../../clients/clients'
import { mutationClient, type QueryResult } from '../../clients/GraphQLBatchClient'
import { filesNotStored } from './filesNotStored'
import { formResultMirror } from '../../formResultMirror'
import type { EditedFormResult } from '../offline/formDrafts'
import { subjects } from '../offline/formEdits'
import { createFormResultOffline, updateOfflineFormResult } from '../offline/formResults'
import {
  hasUnsentAttachments,
  uploadResultDataAttachments,
  withStoredPaths,
  type StoredPaths,
} from '../../resultAttachments'
import { sendOnce, type FirstTry, type Sending, type Write } from '../../sendOnce'
import { nextMillisId } from '#/util/ids'
import { graphqlString } from '../fragment'
import type { FormResultPayload, NewFormResultVersion, NewVersionAnswer, Reference } from './payloads'
import {
  ask,
  holds,
  idOf,
  isAnothers,
  isMe,
  made,
  newestFirst,
  withIds,
  withoutFiles,
  type Made,
  type Named,
} from './findArrived'

type Saved = ApiResult<{ data: { id: number } }>

/** A result keeps the second in which it was begun, whatever becomes of it. */
const secondOf = (time: string | null | undefined) => Math.floor(Date.parse(time ?? '') / 1000) || null

const essenceOf = (formResult: FormResultPayload) => ({
  form: Number(formResult.form.id),
  begun: secondOf(formResult.created_time),
  answers: withoutFiles(formResult.result_data),
  subjects: subjects.map((name) => idOf(formResult[name])),
  in_progress: !!formResult.in_progress,
  email: formResult.email,
})

type ArrivedResult = Made & { result_data: object[]; in_progress: boolean }

async function findFormResult(
  { form, begun, answers, in_progress }: ReturnType<typeof essenceOf>,
  first: FirstTry,
): Promise<Saved | undefined> {
  const rows = await ask<ArrivedResult>('FormResults', `${made} result_data in_progress`, {
    exact: { form_id: form },
    options: newestFirst,
  })
  const found = rows.findLast(
    (row) =>
      isMe(row.created_by) &&
      !isAnothers(row, first) &&
      !!begun &&
      secondOf(row.created_time) === begun &&
      row.in_progress === in_progress &&
      holds(row.result_data, answers),
  )
  return found && success({ data: { id: found.id } })
}

const newFormResult: Write<FormResultPayload, Saved, ReturnType<typeof essenceOf>> = {
  name: 'formResult',
  essence: essenceOf,
  find: findFormResult,
  recordOf: ({ body }) => body?.data.id,
  async correct(arrived, formResult, { isQuiet }) {
    const { id } = arrived.body!.data
    const answer = await getCommandClient().put(`/form-results/${id}`, { ...formResult, id }, !isQuiet)
    return answer.success ? arrived : (answer as Saved)
  },
  send: (formResult, options) =>
    getCommandClient().post('/form-results', formResult, !options.isQuiet, undefined, options),
}

/** Its files are stored. `draft`: its id on the device. */
export const sendNewFormResult = (formResult: FormResultPayload, sending: Sending<Saved>): Promise<Saved> =>
  sendOnce(newFormResult, formResult, { ...sending, isStored: true })

/** One that the server has, out of the queue. */
export const changeFormResult = (formResult: FormResultPayload & { id: EntityId }): Promise<Saved> =>
  getCommandClient().post('/form-results', formResult, false, undefined, {
    ...repeatable,
    exponentialBackOff: true,
  })

export interface SendOptions {
  /** The places of the files that were uploaded; takes those of further ones, so that none need go twice. */
  stored?: StoredPaths
  /** A dialog tells of a failure. */
  reportError?: boolean
  /** Notes the id that a new result has at the server. */
  adopt?: (newId: number) => Promise<unknown>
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

/**
 * Without a connection the result is kept on the device, and the caller queues what is to become of it. `draft`: its id on
 * the device.
 */
export async function createFormResult(
  formResult: FormResultPayload,
  draft: EntityId = nextMillisId(),
  options: SendOptions = {},
): Promise<Saved> {
  if (OfflineStore.isOffline) return success({ data: await createFormResultOffline(formResult) })
  const sending: Sending<Saved> = {
    draft: String(draft),
    isQuiet: options.reportError === false,
    note: async ({ body }) => options.adopt?.(body.data.id),
  }
  return withFiles(formResult, (uploaded) => sendNewFormResult(uploaded, sending), options)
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

type VersionEssence = Pick<NewFormResultVersion, 'form_result' | (typeof subjects)[number]> & {
  answers: object[]
}
type ArrivedVersion = Record<'modified_by' | (typeof subjects)[number], Named> & { result_data: object[] }

const sendVersion = (input: NewFormResultVersion, options: Once): Promise<QueryResult<NewVersionAnswer>> =>
  mutationClient.mutation({ query: addNewVersion, variables: { input } }, !options.isQuiet, options)

const formVersion: Write<NewFormResultVersion, QueryResult<NewVersionAnswer>, VersionEssence> = {
  name: 'formVersion',
  essence: ({ result_data, geolocation: _place, modified_time: _time, ...said }) => ({
    ...said,
    answers: withoutFiles(result_data),
  }),
  async find(sent) {
    const id = Number(sent.form_result)
    const [row] = await ask<ArrivedVersion>(
      'FormResults',
      `result_data ${withIds(['modified_by', ...subjects])}`,
      { id },
    )
    const isThere =
      !!row &&
      isMe(row.modified_by) &&
      subjects.every((name) => sent[name] === undefined || idOf(row[name]) === Number(sent[name])) &&
      holds(row.result_data, sent.answers)
    return isThere ? success({ FormResults: { addNewVersion: { form_result_id: id } } }) : undefined
  },
  // The one that has arrived becomes a former version.
  correct: (_, input, options) => sendVersion(input, options),
  send: sendVersion,
}

/** Its files are stored. */
export const sendFormResultVersion = (
  input: NewFormResultVersion,
  sending: Omit<Sending, 'draft'>,
): Promise<QueryResult<NewVersionAnswer>> =>
  sendOnce(formVersion, input, { ...sending, draft: String(input.form_result), isStored: true })

/** Null empties the answer, what is absent stays. */
const maybeId = (reference: Reference | null | undefined) => reference && reference.id

export const toNewVersion = (formResult: FormResultPayload & { id: EntityId }): NewFormResultVersion => ({
  asset: maybeId(formResult.asset),
  client: maybeId(formResult.client),
  form_result: formResult.id,
  result_data: formResult.result_data,
  geolocation: formResult.submit_location,
  project: maybeId(formResult.project),
  supplier: maybeId(formResult.supplier),
  worker: maybeId(formResult.worker),
})

/** For results that are on the server; the former answers stay as a version of their own. */
export const addFormResultVersion = (
  formResult: FormResultPayload & { id: EntityId },
  options: SendOptions = {},
): Promise<QueryResult<NewVersionAnswer>> =>
  withFiles(
    formResult,
    (uploaded) =>
      sendFormResultVersion(toNewVersion({ ...uploaded, id: formResult.id }), {
        isQuiet: options.reportError === false,
      }),
    options,
  )

interface VersionAnswer {
  success: boolean
  /** The new version's; the old one's when it failed. */
  id?: string
}

export const formTitle = (title: string | undefined) => t('offline.formTitle', title ?? '')

/** An edit of a result that was submitted before. */
export async function saveFormResultVersion(formResult: EditedFormResult): Promise<VersionAnswer> {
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
  const answer = await addFormResultVersion(formResult, { stored: uploaded() })
  if (answer.success) uploaded().clear()
  const id = answer.body?.FormResults?.addNewVersion?.form_result_id
  return answer.success && id
    ? { success: true, id: String(id) }
    : { success: false, id: String(formResult.id) }
}

async function saveVersionOffline(formResult: FormResultPayload & { id: EntityId }): Promise<VersionAnswer> {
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
  const answer = await mutationClient.mutation(
    { query: deleteInProgress, variables: { input: { id: Number(id) } } },
    true,
    repeatable,
  )
  await FormProgressStore.remove(String(id))
  PagedStore.formResults.flushCache()
  return answer
}
