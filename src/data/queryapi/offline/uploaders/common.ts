import { DateTime } from 'luxon'
import { t } from '#/foundation/texts/translator'
import type { OfflineListName, OfflineRecords } from '../lists/offlineLists'
import { getOfflineList, updateOfflineList } from '../lists/updateOfflineList'
import { NoAnswer } from '#/offline/queue/outcome'
import type { QueuedOperation } from '#/offline/queue/queuedChange'
import { isOurs } from '#/offline/queue/queueHost'
import type { Sending } from '../../../sendOnce'
import {
  hasUnsentAttachments,
  uploadResultDataAttachments,
  withStoredPaths,
  type StoredPaths,
} from '../../../resultAttachments'

/** How a queued change goes out: its record is the draft of which the server shall have one. */
export function sendingOf(operation: QueuedOperation): Sending {
  const { entityId: draft, queueId: name, isRepeated, sentSince = Number(name) } = operation
  // Its files take their time: the worker may have gone since, and somebody else be signed in.
  if (!isOurs(operation.owner)) throw new NoAnswer('The worker has gone')
  const known = isRepeated ? { name, sentSince } : { name }
  return { draft, ...known, isStored: true, isQuiet: true, exponentialBackOff: true }
}

/** The record as the latest edit has left it. */
export async function recordOf<Name extends OfflineListName>(
  list: Name,
  { entityId }: QueuedOperation,
): Promise<OfflineRecords[Name]> {
  const record = (await getOfflineList(list))?.find(({ id }) => String(id) === entityId)
  if (!record) throw new Error(`${list} on this device has no ${entityId}`)
  return record
}

/**
 * The answers with their files in storage. While one is not, the change stays whole and is tried again. `note` puts what
 * is stored into the record: no file is sent twice, and one may have left the device when the record is sent again.
 */
export async function withStoredFiles(
  answers: object[],
  note: (stored: StoredPaths) => Promise<unknown>,
  formId?: number,
): Promise<object[]> {
  const stored: StoredPaths = new Map()
  const uploaded = await uploadResultDataAttachments(answers, formId, stored)
  if (stored.size > 0) await note(stored)
  if (hasUnsentAttachments(uploaded)) throw new NoAnswer(t('error.s3Upload'))
  return uploaded
}

/** For `withStoredFiles`, when the record lies in a list. */
export const noteIn =
  (list: 'formResults' | 'digitalDockets', { entityId }: QueuedOperation) =>
  (stored: StoredPaths) =>
    updateOfflineList(list, (rows) =>
      rows.map((row) =>
        String(row.id) === entityId ? { ...row, result_data: withStoredPaths(row.result_data, stored) } : row,
      ),
    )

const utc = (time: string | null | undefined, format: string) =>
  time ? DateTime.fromISO(time).toUTC().toFormat(format) : undefined

export const utcMoment = (time: string | null | undefined) => utc(time, "yyyy-MM-dd'T'HH:mm:ss.SSSZZ")
/** Without an offset, as new versions want it. */
export const utcTime = (time: string | null | undefined) => utc(time, "yyyy-MM-dd'T'HH:mm:ss")
