import { DocketProgressStore } from '#/offline/progressStores'
import type { Uploader } from '#/offline/queue/operationKinds'
import { addDigitalDocket } from '../../writes/digitalDockets'
import type { DigitalDocketCreate } from '../../writes/payloads'
import { adoptServerId } from '../adoptServerId'
import { taken } from '../outcome'
import { noteIn, recordOf, sendingOf, withStoredFiles } from './common'

export const syncDocketCreate: Uploader = async (operation) => {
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
  // Corrections of it that were begun on the device come too late.
  const note = () => DocketProgressStore.remove(operation.entityId)
  const answer = taken(await addDigitalDocket(docket, { ...sendingOf(operation), note }))
  const newId = answer.DigitalDockets.create.id
  await adoptServerId(operation, { kind: 'docket', oldId: operation.entityId, newId })
}
