import { when } from 'mobx'
import { DocketProgressStore } from '#/offline/progressStores'
import { Refused } from '#/offline/queue/outcome'
import type { Uploader } from '#/offline/queue/queueHost'
import { addDigitalDocket } from '../../writes/digitalDockets'
import type { DigitalDocketCreate } from '../../writes/payloads'
import { adoptServerId } from '../adoptServerId'
import { taken } from '../outcome'
import { noteIn, recordOf, sendingOf, withStoredFiles } from './common'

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
    result_data: await withStoredFiles(record.result_data, noteIn('digitalDockets', operation)),
  }
  const answer = taken(await addDigitalDocket(docket, sendingOf(operation)))
  const newId = answer.DigitalDockets.create.id
  await adoptServerId(operation, { kind: 'docket', oldId: entityId, newId })
}
