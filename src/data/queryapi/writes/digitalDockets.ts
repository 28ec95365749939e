import type { EntityId } from '../stores/entityTypes'
import { PagedStore } from '../stores/PagedStore'
import { t } from '#/foundation/texts/translator'
import { attachmentFolder, deleteResultAttachments } from '#/offline/attachmentFolders'
import { forgetRecord } from '../offline/lists/givenUpRecords'
import { updateOfflineList } from '../offline/lists/updateOfflineList'
import { OfflineStore } from '#/offline/OfflineStore'
import type { QueuedOperation } from '#/offline/queue/queuedChange'
import { markAsFixed, queueOfflineAction } from '#/offline/queue/queueOfflineAction'
import type { FetchOptions } from '../../clients/ApiClient'
import { mutationClient, type QueryResult } from '../../clients/GraphQLBatchClient'
import { makeOfflineDigitalDocket } from '../offline/formResults'
import { hasUnsentAttachments } from '../../resultAttachments'
import { graphqlString } from '../fragment'
import { filesNotStored } from './filesNotStored'
import type { DigitalDocketCreate } from './payloads'
import { nameOfUnanswered, noteUnanswered, underOneName } from './underOneName'
import { findDigitalDocket, unlessArrived } from './unlessArrived'

export interface NewDocketAnswer {
  DigitalDockets: { create: { id: number } }
}

const create = graphqlString`mutation addDigitalDocket($docket: DigitalDocketCreate!) {
  DigitalDockets { create(docket: $docket) { id } }
}`

export const addDigitalDocket = ({
  docket,
  fetchOptions,
  reportError = true,
}: {
  docket: DigitalDocketCreate
  fetchOptions?: FetchOptions
  reportError?: boolean
}): Promise<QueryResult<NewDocketAnswer>> =>
  unlessArrived(
    fetchOptions,
    () => findDigitalDocket(docket),
    () => mutationClient.mutation({ query: create, variables: { docket } }, reportError, fetchOptions),
  )

/** What makes it the same docket: the worker may have taken a step since. */
const contentOf = (docket: DigitalDocketCreate): object => ({ ...docket, submit_location: undefined })

type SavedDocket = QueryResult<NewDocketAnswer | null>

interface SavingOptions {
  /** Of the draft that the docket was; its files on the device are then no longer needed. */
  savedId?: EntityId | null
  /** The name under which an earlier try went out: the server shall have one docket. */
  sentAs?: string
  /** The change in the queue that this docket stands for from now on. */
  failed?: QueuedOperation
}

export async function saveDigitalDocket(
  docket: DigitalDocketCreate,
  options: SavingOptions = {},
): Promise<SavedDocket> {
  const { savedId, sentAs, failed } = options
  if (sentAs) noteUnanswered(contentOf(docket), sentAs)
  const answer = OfflineStore.isOffline
    ? await saveOffline(docket, options)
    : hasUnsentAttachments(docket.result_data)
      ? filesNotStored()
      : await underOneName(contentOf(docket), (fetchOptions) => addDigitalDocket({ docket, fetchOptions }))
  if (!answer.success) return answer
  if (failed && answer.body) await forgetFailedDocket(failed)
  PagedStore.digitalDockets.flushCache()
  if (savedId) await deleteResultAttachments(attachmentFolder('Dockets', savedId), docket.result_data)
  return answer
}

/** Something else stands for the docket that was not taken: another one, or a draft. */
export async function forgetFailedDocket(failed: QueuedOperation): Promise<void> {
  markAsFixed(failed.queueId)
  await forgetRecord(failed)
}

/** The answers carry their pictures in themselves until they are sent. */
async function saveOffline(
  docket: DigitalDocketCreate,
  { savedId, failed }: SavingOptions,
): Promise<SavedDocket> {
  const record = makeOfflineDigitalDocket(docket, savedId)
  await updateOfflineList('digitalDockets', (dockets) => [
    record,
    ...dockets.filter(({ id }) => id !== record.id),
  ])
  PagedStore.digitalDockets.clearPagedKeys()
  if (failed) markAsFixed(failed.queueId)
  await queueOfflineAction({
    action: 'docketCreate',
    entityId: String(record.id),
    title: t('offline.docketTitle', record.docket_template.title ?? ''),
    sentAs: nameOfUnanswered(contentOf(docket)),
  })
  return { success: true, status: 200, body: null }
}
