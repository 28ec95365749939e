import type { EntityId } from '../stores/entityTypes'
import { PagedStore } from '../stores/PagedStore'
import { t } from '#/foundation/texts/translator'
import { attachmentFolder, deleteResultAttachments } from '#/offline/attachmentFolders'
import { updateOfflineList } from '../offline/lists/updateOfflineList'
import { OfflineStore } from '#/offline/OfflineStore'
import { queueOfflineAction } from '#/offline/queue/queueOfflineAction'
import type { FetchOptions } from '../../clients/ApiClient'
import { mutationClient, type QueryResult } from '../../clients/GraphQLBatchClient'
import { makeOfflineDigitalDocket } from '../offline/formResults'
import { hasUnsentAttachments } from '../../resultAttachments'
import { graphqlString } from '../fragment'
import { filesNotStored } from './filesNotStored'
import type { DigitalDocketCreate } from './payloads'
import { nameOfUnanswered, underOneName } from './underOneName'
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

/** `savedId`: of the draft that the docket was; its files on the device are then no longer needed. */
export async function saveDigitalDocket(
  docket: DigitalDocketCreate,
  savedId?: EntityId | null,
): Promise<SavedDocket> {
  const answer = OfflineStore.isOffline
    ? await saveOffline(docket, savedId)
    : hasUnsentAttachments(docket.result_data)
      ? filesNotStored()
      : await underOneName(contentOf(docket), (fetchOptions) => addDigitalDocket({ docket, fetchOptions }))
  if (!answer.success) return answer
  PagedStore.digitalDockets.flushCache()
  if (savedId) await deleteResultAttachments(attachmentFolder('Dockets', savedId), docket.result_data)
  return answer
}

/** The answers carry their pictures in themselves until they are sent. */
async function saveOffline(docket: DigitalDocketCreate, savedId?: EntityId | null): Promise<SavedDocket> {
  const record = makeOfflineDigitalDocket(docket, savedId)
  await updateOfflineList('digitalDockets', (dockets) => [
    record,
    ...dockets.filter(({ id }) => id !== record.id),
  ])
  await queueOfflineAction({
    action: 'docketCreate',
    entityId: String(record.id),
    title: t('offline.docketTitle', record.docket_template.title ?? ''),
    sentAs: nameOfUnanswered(contentOf(docket)),
  })
  return { success: true, status: 200, body: null }
}
