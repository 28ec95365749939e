import { when } from 'mobx'
import { t } from '#/foundation/texts/translator'
import { DocketProgressStore } from '#/offline/progressStores'
import { NoAnswer, Refused } from '#/offline/queue/outcome'
import type { Uploader } from '#/offline/queue/queueHost'
import {
  hasUnsentAttachments,
  uploadResultDataAttachments,
  withStoredPaths,
  type StoredPaths,
} from '#/data/files/resultAttachments'
import { addDigitalDocket } from '../../writes/digitalDockets'
import type { DigitalDocketCreate } from '../../writes/payloads'
import { adoptServerId } from '../adoptServerId'
import { updateOfflineList } from '../lists/updateOfflineList'
import { taken } from '../outcome'
import { recordOf, sendingOf } from './common'

/**
 * The answers with their files in storage. While one is not, the docket stays whole and is tried again. Its record says what is
 * stored: no file is sent twice, and one may have left the device when the docket is sent again.
 */
async function withStoredFiles(answers: object[], id: string): Promise<object[]> {
  const stored: StoredPaths = new Map()
  const uploaded = await uploadResultDataAttachments(answers, undefined, stored)
  if (stored.size > 0)
    await updateOfflineList('digitalDockets', (rows) =>
      rows.map((row) =>
        String(row.id) === id ? { ...row, result_data: withStoredPaths(row.result_data, stored) } : row,
      ),
    )
  if (hasUnsentAttachments(uploaded)) throw new NoAnswer(t('error.s3Upload'))
  return uploaded
}

export const syncDocketCreate: Uploader = async (operation) => {
  const { entityId, errorMessages, failedPayload } = operation
  await when(() => DocketProgressStore.isReady)
  // It was refused, and its worker is correcting it: only what they make of it goes out.
  if (failedPayload && DocketProgressStore.get(entityId))
    throw errorMessages ? new Refused(errorMessages) : new Error('The docket is being corrected')
  const record = (await recordOf('digitalDockets', operation)) as unknown as DigitalDocketCreate
  const docket: DigitalDocketCreate = {
    client: record.client,
    docket_template: record.docket_template,
    order: record.order,
    project: record.project,
    signature_image: record.signature_image,
    signature_name: record.signature_name,
    submit_location: record.submit_location,
    supervisor: record.supervisor,
    result_data: await withStoredFiles(record.result_data, entityId),
  }
  const answer = taken(await addDigitalDocket(docket, sendingOf(operation)))
  const newId = answer.DigitalDockets.create.id
  await adoptServerId(operation, { kind: 'docket', oldId: entityId, newId })
}
