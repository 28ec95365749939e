import { allocationsOf, shiftsOf } from '../../world/orders'
import type { DigitalDocket, DocketTemplate, Form, FormResult, OrderRole } from '../../world'
import type { Asked } from '../asked'
import type { Fields } from '../execute'
import type { SubjectKind, Subjects } from '../olderRecords'
import { userOf } from './people'
import { showSupplier } from './things'

const COMPLETED = { id: 1, name: 'completed', label: 'Completed', font_color: '#555555', color: '#65C6AC' }
const IN_PROGRESS = {
  id: 2,
  name: 'in_progress',
  label: 'In progress',
  font_color: '#555555',
  color: '#4DA2F8',
}

/** `role` is the order task in whose list the form stands. */
export const showForm = (asked: Asked, form: Form, role?: OrderRole): Fields => ({
  id: form.id,
  title: form.title,
  description: form.description,
  sort_order: form.id,
  display_meta: { fields: form.fields },
  default_status: COMPLETED,
  merge_template: { id: form.id, is_pdf_export: true },
  require_asset: form.asksFor.includes('asset'),
  require_client: form.asksFor.includes('client'),
  require_geolocation: form.asksFor.includes('geolocation'),
  require_project: form.asksFor.includes('project'),
  require_supplier: form.asksFor.includes('supplier'),
  require_worker: form.asksFor.includes('worker'),
  results_editable: true,
  require_for_timesheets: form.requiredForTimesheets,
  is_shareable: form.collaborative,
  has_results: () => {
    if (!role) return false
    const shifts = shiftsOf(asked.work, role.orderId).filter(({ orderRoleId }) => orderRoleId === role.id)
    const allocations = new Set(shifts.flatMap(({ id }) => allocationsOf(asked.work, id)).map(({ id }) => id))
    return Boolean(
      asked.work.formResults.find(
        ({ formId, allocationId, inProgress }) =>
          formId === form.id && !inProgress && allocations.has(allocationId ?? 0),
      ),
    )
  },
})

export function showFormResult(asked: Asked, result: FormResult): Fields {
  const { work, older } = asked
  const subjects = older.formSubjects.get(result.id) ?? {}
  const allocation = work.allocations.get(result.allocationId)
  const lock = heldLock(result)
  return {
    id: result.id,
    form: () => asked.show.form(work.forms.need(result.formId)),
    result_data: () => withAddresses(asked, result.answers),
    ...Object.fromEntries(
      (['asset', 'client', 'project', 'supplier', 'worker'] as const).map((name) => [
        name,
        showSubject(asked, name, subjects[name]),
      ]),
    ),
    status: result.inProgress ? IN_PROGRESS : COMPLETED,
    assigned_to_user: null,
    in_progress: result.inProgress,
    order_id: result.orderId,
    order_resource_id: result.allocationId,
    order_resource_date_id: result.allocationId,
    allocation: () => allocation && asked.show.allocation(allocation),
    created_time: result.createdAt,
    created_by: () => userOf(asked, result.createdBy),
    modified_time: result.modifiedAt,
    modified_by: () => userOf(asked, result.modifiedBy),
    submitted_time: result.submittedAt,
    version: result.pastVersions.length + 1,
    past_versions: result.pastVersions.map(({ createdAt, createdBy }, i) => ({
      id: result.id * 100 + i,
      version: i + 1,
      created_time: createdAt,
      created_by: () => userOf(asked, createdBy),
    })),
    is_locked: Boolean(lock),
    lock: lock && {
      id: result.id,
      locked_by: () => userOf(asked, lock.userId),
      locked_time: lock.lockedAt,
      expired_time: lock.expiresAt,
    },
  }
}

/** A lock that nobody refreshes ends by itself. */
export const heldLock = ({ lock }: FormResult) =>
  lock && Date.parse(`${lock.expiresAt}Z`) > Date.now() ? lock : null

export const showTemplate = (asked: Asked, template: DocketTemplate): Fields => ({
  id: template.id,
  title: template.title,
  description: template.description,
  display_meta: { fields: template.fields },
  merge_template: { id: template.id, is_pdf_export: true },
  user_tags_permission: [],
  require_client: true,
  require_project: true,
  require_supervisor: true,
  require_task: false,
  require_geolocation: false,
  require_worker_asset: false,
  require_worker_break_time: false,
  is_published: true,
  is_archived: false,
  modified_time: null,
  created_time: null,
  sort_order: template.id,
  has_digital_dockets: () =>
    Boolean(asked.work.digitalDockets.find(({ templateId }) => templateId === template.id)),
  created_by: null,
})

export function showDigitalDocket(asked: Asked, docket: DigitalDocket): Fields {
  const { work, older } = asked
  const order = work.orders.get(docket.orderId)
  const subjects: Subjects = {
    client: order?.clientId,
    project: order?.projectId,
    ...older.docketSubjects.get(docket.id),
  }
  return {
    id: docket.id,
    docket_template: () => asked.show.template(work.docketTemplates.need(docket.templateId)),
    client: showSubject(asked, 'client', subjects.client),
    project: showSubject(asked, 'project', subjects.project),
    supervisor: showSubject(asked, 'supervisor', subjects.supervisor),
    order: () => order && asked.show.order(order),
    result_data: () => withAddresses(asked, docket.answers),
    signature_name: docket.signatureName,
    signature_image: () => asked.file(docket.signature),
    created_time: docket.createdAt,
    created_by: () => userOf(asked, docket.createdBy),
    modified_time: docket.createdAt,
    modified_by: () => userOf(asked, docket.modifiedBy),
  }
}

function showSubject(asked: Asked, kind: SubjectKind, id: number | null | undefined): Fields | null {
  const { work, show } = asked
  const one = <Row>(row: Row | undefined, view: (row: Row) => Fields) => (row ? view(row) : null)
  return {
    client: () => one(work.clients.get(id), show.client),
    project: () => one(work.projects.get(id), show.project),
    asset: () => one(work.assets.get(id), show.asset),
    supplier: () => one(work.suppliers.get(id), showSupplier),
    worker: () => userOf(asked, id),
    supervisor: () => userOf(asked, id),
  }[kind]()
}

/** Answers hold the paths of their files; whoever reads them needs addresses. */
function withAddresses(asked: Asked, value: unknown): unknown {
  if (Array.isArray(value)) return value.map((item) => withAddresses(asked, item))
  if (typeof value !== 'object' || value === null) return value
  const entry = Object.fromEntries(
    Object.entries(value).map(([key, part]) => [key, withAddresses(asked, part)]),
  )
  const { filepaths } = value as { filepaths?: unknown }
  return Array.isArray(filepaths)
    ? { ...entry, attachments: filepaths.map((path) => asked.file(String(path))) }
    : entry
}
