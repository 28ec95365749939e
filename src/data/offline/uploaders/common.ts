import { DateTime } from 'luxon'
import { t } from '#/foundation/texts/translator'
import type { OfflineListName, OfflineRecords } from '#/offline/lists/offlineLists'
import { getOfflineList } from '#/offline/lists/updateOfflineList'
import { NoAnswer } from '#/offline/queue/outcome'
import type { QueuedOperation } from '#/offline/queue/queuedChange'
import type { FetchOptions } from '../../clients/ApiClient'
import { hasUnsentAttachments, uploadResultDataAttachments } from '../../resultAttachments'

/** How each request of a queued change goes out; its name keeps it from being carried out twice. */
export const named = ({ queueId }: QueuedOperation): FetchOptions => ({
  exponentialBackOff: true,
  idempotencyKey: queueId,
})

/** The record as the latest edit has left it. */
export async function recordOf<Name extends OfflineListName>(
  list: Name,
  { entityId }: QueuedOperation,
): Promise<OfflineRecords[Name]> {
  const record = (await getOfflineList(list))?.find(({ id }) => String(id) === entityId)
  if (!record) throw new Error(`${list} on this device has no ${entityId}`)
  return record
}

/** The answers with their files in storage. While one is not, the change stays whole and is tried again. */
export async function withStoredFiles(answers: object[], formId?: number): Promise<object[]> {
  const uploaded = await uploadResultDataAttachments(answers, formId)
  if (hasUnsentAttachments(uploaded)) throw new NoAnswer(t('error.s3Upload'))
  return uploaded
}

const utc = (time: string | null | undefined, format: string) =>
  time ? DateTime.fromISO(time).toUTC().toFormat(format) : undefined

export const utcMoment = (time: string | null | undefined) => utc(time, "yyyy-MM-dd'T'HH:mm:ss.SSSZZ")
/** Without an offset, as new versions want it. */
export const utcTime = (time: string | null | undefined) => utc(time, "yyyy-MM-dd'T'HH:mm:ss")
