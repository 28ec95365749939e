import type { EntityId } from '../stores/entityTypes'
import { PagedStore } from '../stores/PagedStore'
import { t } from '#/foundation/texts/translator'
import { attachmentFolder, deleteResultAttachments } from '#/offline/attachmentFolders'
import { forgetRecord } from '../offline/lists/givenUpRecords'
import { updateOfflineList } from '../offline/lists/updateOfflineList'
import { OfflineStore } from '#/offline/OfflineStore'
import { getQueuedDocket } from '#/offline/queue/lookups'
import { markAsFixed, queueOfflineAction } from '#/offline/queue/queueOfflineAction'
import { success } from '../../clients/ApiResult'
import { mutationClient, type QueryResult } from '../../clients/GraphQLBatchClient'
import { makeOfflineDigitalDocket } from '../offline/formResults'
import { hasUnsentAttachments } from '#/data/files/resultAttachments'
import { sendOnce, type Sending, type Write } from '#/data/writing/sendOnce'
import { tries } from '#/data/writing/tries'
import { nextMillisId } from '#/util/ids'
import { graphqlString } from '../fragment'
import { filesNotStored } from './filesNotStored'
import type { DigitalDocketCreate } from './payloads'
import {
  ask,
  findOwn,
  holds,
  idOf,
  made,
  newestFirst,
  withIds,
  withoutFiles,
  type Corrected,
  type Named,
} from './findArrived'

export interface NewDocketAnswer {
  DigitalDockets: { create: { id: number } }
}

const create = graphqlString`mutation addDigitalDocket($docket: DigitalDocketCreate!) {
  DigitalDockets { create(docket: $docket) { id } }
}`

const links = ['client', 'project', 'supervisor', 'order'] as const

const essence = (docket: DigitalDocketCreate) => ({
  template: idOf(docket.docket_template),
  links: links.map((link) => idOf(docket[link])),
  signature_name: docket.signature_name || null,
  answers: withoutFiles(docket.result_data),
})

interface Arrived extends Corrected, Record<(typeof links)[number], Named> {
  result_data: object[] | null
  signature_name: string | null
}

const digitalDocket: Write<DigitalDocketCreate, QueryResult<NewDocketAnswer>, ReturnType<typeof essence>> = {
  name: 'digitalDocket',
  essence,
  async find(sent, first) {
    const rows = await ask<Arrived>(
      'DigitalDockets',
      `${made} result_data signature_name ${withIds([...links, 'modified_by'])}`,
      { exact: { docket_template_id: sent.template }, options: newestFirst },
    )
    const found = findOwn(
      rows.filter(({ signature_name }) => (signature_name || null) === sent.signature_name),
      first,
      (row) =>
        // The server may take what is missing from the order.
        links.every((link, at) => !sent.links[at] || idOf(row[link]) === sent.links[at]) &&
        holds(row.result_data, sent.answers),
    )
    return found && success({ DigitalDockets: { create: { id: found.id } } })
  },
  recordOf: ({ body }) => body?.DigitalDockets.create.id,
  send: (docket, options) =>
    mutationClient.mutation({ query: create, variables: { docket } }, !options.isQuiet, options),
}

/** `draft`: the id of its draft, under which it also waits for a connection. */
export const addDigitalDocket = (
  docket: DigitalDocketCreate,
  sending: Sending<QueryResult<NewDocketAnswer>>,
): Promise<QueryResult<NewDocketAnswer>> => sendOnce(digitalDocket, docket, { ...sending, isStored: true })

type SavedDocket = QueryResult<NewDocketAnswer | null>

/** Whether a draft that is gone has arrived, or waits for a connection. */
export async function isDocketSubmitted(savedId: string): Promise<boolean> {
  const queued = getQueuedDocket(savedId)
  return queued ? !queued.errorMessages?.length : !!(await tries.recordOf(digitalDocket.name, savedId))
}

interface SavingOptions {
  /**
   * Of the draft that the docket was; its files on the device are then no longer needed. The docket also stands for the one
   * that the server has refused under this id.
   */
  savedId?: EntityId | null
  /** Takes the draft from the device. */
  forgetDraft?(): Promise<unknown>
}

export async function saveDigitalDocket(
  docket: DigitalDocketCreate,
  options: SavingOptions = {},
): Promise<SavedDocket> {
  const { savedId, forgetDraft } = options
  const answer = OfflineStore.isOffline
    ? await saveOffline(docket, options)
    : hasUnsentAttachments(docket.result_data)
      ? filesNotStored()
      : await addDigitalDocket(docket, { draft: String(savedId ?? nextMillisId()), note: forgetDraft })
  if (!answer.success) return answer
  try {
    if (savedId) {
      if (answer.body) await forgetRefusedDocket(savedId)
      await deleteResultAttachments(attachmentFolder('Dockets', savedId), docket.result_data)
    }
  } catch (error) {
    // It has gone out, whatever a full device can still tidy up.
    console.error('[gt]: Unable to take away what is left of a docket:', error)
  }
  PagedStore.digitalDockets.flushCache()
  return answer
}

/** Something else stands for the docket that was not taken: another one, or a draft. */
export async function forgetRefusedDocket(savedId: EntityId): Promise<void> {
  const refused = getQueuedDocket(savedId)
  if (!refused) return
  markAsFixed(refused.queueId)
  await forgetRecord(refused)
}

/** The answers carry their pictures in themselves until they are sent. */
async function saveOffline(
  docket: DigitalDocketCreate,
  { savedId, forgetDraft }: SavingOptions,
): Promise<SavedDocket> {
  const record = makeOfflineDigitalDocket(docket, savedId)
  await updateOfflineList('digitalDockets', (dockets) => [
    record,
    ...dockets.filter(({ id }) => id !== record.id),
  ])
  PagedStore.digitalDockets.clearPagedKeys()
  const refused = getQueuedDocket(record.id)
  if (refused) markAsFixed(refused.queueId)
  await queueOfflineAction({
    action: 'docketCreate',
    entityId: String(record.id),
    title: t('offline.docketTitle', record.docket_template.title ?? ''),
  })
  await forgetDraft?.()
  return success(null)
}
