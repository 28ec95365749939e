import { DateTime } from 'luxon'
import type { DigitalDocketTemplate } from '#/data/queryapi/records'
import { attachmentFolder, deleteResultAttachments } from '#/offline/attachmentFolders'
import { DocketProgressStore } from '#/offline/progressStores'
import type { EditedDocket } from './EditedDocket'

/** What a draft keeps: the docket with its template, for there may be no connection when it is opened. */
export interface DocketDraft extends EditedDocket {
  docket_template: DigitalDocketTemplate
}

export const docketDraftOf = (savedId: string): DocketDraft | undefined =>
  DocketProgressStore.get(savedId)?.item as DocketDraft | undefined

/** Done when it lies on the device. */
export async function saveDocketDraft(savedId: string, docket: DocketDraft): Promise<void> {
  const { docket_template: template, order, allocationId } = docket
  const item: DocketDraft & { id: string } = {
    ...docket,
    id: savedId,
    created_time: docket.created_time ?? docketDraftOf(savedId)?.created_time ?? DateTime.now().toISO(),
  }
  await DocketProgressStore.update(savedId, {
    id: template.id,
    title: template.title,
    orderId: order ? Number(order.id) : null,
    allocationId,
    createdTime: DocketProgressStore.get(savedId)?.createdTime,
    item,
  })
}

/** With the files that were added to it. */
export async function discardDocketDraft(savedId: string): Promise<void> {
  const answers = docketDraftOf(savedId)?.result_data ?? []
  await DocketProgressStore.remove(savedId)
  await deleteResultAttachments(attachmentFolder('Dockets', savedId), answers)
}
