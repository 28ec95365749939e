import type { DigitalDocketCreate, Reference } from '#/data/queryapi/writes/payloads'
import { uploadResultDataAttachments, type StoredPaths } from '#/data/files/resultAttachments'
import { OfflineStore } from '#/offline/OfflineStore'
import { plainCopy } from '#/offline/plainCopy'
import { inThisSession } from '#/state/session'
import { AppStore } from '#/state/stores/AppStore'
import { makeFormattedDate } from '#/util/dates'
import type { DocketDraft } from './docketDrafts'
import type { DocketSignature } from './EditedDocket'

/** The docket as it is sent. Its files go ahead of it, as far as the connection and the storage allow. */
export async function toSubmission(
  docket: DocketDraft,
  { name, image }: DocketSignature,
  stored?: StoredPaths,
): Promise<DigitalDocketCreate> {
  const here = inThisSession()
  const { docket_template, client, project, supervisor, order, result_data = [] } = docket
  return {
    docket_template,
    client,
    project,
    supervisor,
    result_data: OfflineStore.isOffline
      ? [...result_data]
      : await here(uploadResultDataAttachments([...result_data], undefined, stored)),
    signature_image: image,
    signature_name: name,
    ...(order && { order: { id: order.id } }),
  }
}

const named = (choice: Reference | null | undefined) => choice && { id: choice.id, name: choice.label }

/** Two words are a first and a last name; who knows of more? */
function splitSupervisorName(fullName: string) {
  const [first, last, ...more] = fullName.split(' ')
  return last === undefined || more.length > 0
    ? { first_name: fullName, last_name: '' }
    : { first_name: first, last_name: last }
}

/** The same as the record that it would become, for the server to make a document of. */
export function toDigitalDocketPreview(submission: DigitalDocketCreate): object {
  const { docket_template, client, project, supervisor, order, ...docket } = submission
  const { user } = AppStore
  const [first_name, last_name] = user?.fullName?.split(' ') ?? []
  const supervisorName = supervisor?.label ?? ''
  return {
    template: docket_template,
    result_data: plainCopy(docket.result_data),
    created_time: makeFormattedDate().as('apiPost'),
    created_by: { id: user?.user_id, full_name: user?.fullName, first_name, last_name, type: 'groundtally' },
    ...(supervisor && {
      supervisor: { id: supervisor.id, full_name: supervisorName, ...splitSupervisorName(supervisorName) },
    }),
    ...(client && { client: named(client) }),
    ...(project && { project: named(project) }),
    ...(order && { order }),
    signature_name: docket.signature_name,
    signature_image: docket.signature_image,
  }
}
