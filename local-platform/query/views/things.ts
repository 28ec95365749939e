/*
 * Shows the smaller records around an order, such as activities, assets, clients, projects,
 * materials and qualifications. Views that need other records or files take `asked` and follow
 * relations by id in `asked.work`; the plain ones, such as `showSupplier`, only reshape what they
 * are given and are called directly rather than through `asked.show`. Relations that could lead
 * back in a ring are functions.
 */
import { fullName } from '../../people'
import { isBreak } from '../../world/hours'
import type {
  Activity,
  Asset,
  CapturedDocket,
  Client,
  Coordinates,
  HeldQualification,
  Material,
  MaterialTransaction,
  Project,
  Qualification,
  Role,
  Supplier,
} from '../../world'
import type { Asked } from '../asked'
import type { Fields } from '../execute'
import { userOf } from './people'

export const showCoordinates = (coordinates: Coordinates | null | undefined): Fields | null =>
  coordinates ? { latitude: coordinates.latitude, longitude: coordinates.longitude } : null

/** A break is taken off a timesheet's total, work that isn't paid leaves it alone. */
export function showActivity({ work }: Asked, activity: Activity): Fields {
  const { id, name, sortOrder, isPayable } = activity
  // Being a break wins over `isPayable`, so even a payable break gives -1; other activities give 1
  // when payable and 0 when not.
  const rule = isBreak(work, { activityId: id, startAt: '' }) ? -1 : Number(isPayable)
  return { id, name, sort_order: sortOrder, rule, time_modifier: rule }
}

export const showAsset = (asked: Asked, asset: Asset): Fields => ({
  id: asset.id,
  name: asset.name,
  description: asset.description,
  registration_number: asset.registrationNumber,
  is_active: true,
  modified_time: null,
  external_id: null,
  number_reading: asset.usage,
  tags: [],
  properties: {
    year: asset.year,
    make: asset.make,
    model: asset.model,
    serial_number: asset.serialNumber,
    number_reading: asset.usage,
  },
  suppliers: () => asset.supplierIds.map((id) => showSupplier(asked.work.suppliers.need(id))),
  asset_attachments: [],
  profile_image: () => asked.file(asset.picture),
})

export const showSupplier = ({ id, name }: Supplier): Fields => ({
  id,
  name,
  abn: null,
  email: null,
  office_phone: null,
  mobile: null,
  comments: null,
  external_id: null,
  is_active: true,
  modified_time: null,
})

export const showMaterial = ({ id, name, rate }: Material): Fields => ({ id, name, rate })

export const showWorkItem = ({ id, name, externalId }: Activity): Fields => ({
  id,
  code: externalId,
  label: name,
})

export const showClient = (asked: Asked, { id, name }: Client): Fields => ({
  id,
  name,
  // Templates aren't tied to a client here: each client is shown with the full list.
  digital_docket_templates: () =>
    asked.work.docketTemplates.all().map((template) => asked.show.template(template)),
})

/**
 * `has_work_item_codes` comes from the caller's tenant, not from the project, so it is the same
 * for each project that one caller sees.
 */
export const showProject = (asked: Asked, project: Project): Fields => ({
  id: project.id,
  name: project.name,
  client: () => asked.show.client(asked.work.clients.need(project.clientId)),
  has_work_item_codes: asked.caller.tenant.codesItsWork,
  project_structure: null,
  address: {
    full_address: project.address,
    geolocation: showCoordinates(project.coordinates),
    suburb: null,
    state: null,
    postcode: null,
  },
  address_geolocation: showCoordinates(project.coordinates),
  geofences: project.geofences.map(({ id, boundary }) => ({ id, boundary })),
  geo_markers: project.placesOfInterest.map(({ id, label, coordinates }) => ({
    id,
    label,
    geolocation: showCoordinates(coordinates),
  })),
  // Keeps one entry per supervisor id, with null where no user is found.
  supervisors: () => project.supervisorIds.map((id) => userOf(asked, id)),
})

/** A role, as the older screens call it. */
export const showTask = (asked: Asked, role: Role): Fields => ({
  id: role.id,
  name: role.name,
  is_supervisor: role.isSupervisor,
  is_asset_required: role.requires === 'ASSETS',
  assets: () => role.assetIds.map((id) => asked.show.asset(asked.work.assets.need(id))),
  digital_docket_templates: [],
})

export const showCapturedDocket = (asked: Asked, docket: CapturedDocket): Fields => ({
  id: docket.id,
  number: docket.number,
  docket_date: docket.date,
  comments: docket.comments,
  image: () => asked.file(docket.picture),
})

export function showMaterialTransaction(asked: Asked, item: MaterialTransaction): Fields {
  const { work } = asked
  // These four are optional, so they are looked up with `get`, and their fields stay empty when
  // nothing is found. The material and the order are taken with `need` below and used without a
  // check.
  const activity = work.activities.get(item.activityId)
  const asset = work.assets.get(item.assetId)
  const supplier = work.suppliers.get(item.supplierId)
  const role = work.orderRoles.get(item.orderRoleId)
  return {
    id: item.id,
    quantity: item.quantity,
    rate: item.rate,
    is_reconcile: false,
    comments: item.comments,
    created_time: item.createdAt,
    modified_time: item.modifiedAt,
    additional_answers: item.answers ?? null,
    additional_questions: item.questions ?? null,
    work_item: null,
    material: () => showMaterial(work.materials.need(item.materialId)),
    order: () => asked.show.order(work.orders.need(item.orderId)),
    order_task: () => role && asked.show.orderRole(role),
    asset: () => asset && asked.show.asset(asset),
    supplier: supplier && showSupplier(supplier),
    activity: activity && asked.show.activity(activity),
    dockets: () =>
      item.capturedDocketIds.map((id) => asked.show.capturedDocket(work.capturedDockets.need(id))),
    created_by: () => userOf(asked, item.createdBy),
    modified_by: () => userOf(asked, item.modifiedBy),
  }
}

/**
 * Only an induction may go without an expiry date; the issue date is asked for in each case.
 */
export const showQualification = ({ id, name, kind }: Qualification): Fields => ({
  id,
  name,
  expiry_required: kind !== 'induction',
  issue_required: true,
})

/** A worker's competency or induction. */
export function showHeld(asked: Asked, held: HeldQualification): Fields {
  const { work } = asked
  // One qualification fills both `competency` and `induction` below, whatever its kind.
  const kind = work.qualifications.need(held.qualificationId)
  const today = work.today()
  // Dates are compared as ISO text, which sorts like the calendar. Both limits belong to
  // 'warning': a qualification that expires today or in exactly 30 days is a warning, one that
  // expired yesterday is 'expired', and one with 31 days left is 'ok'. Without an expiry date it
  // is 'ok' as well.
  const soon = work.now().plus({ days: 30 }).toISODate()!
  const { expiresOn } = held
  const user = work.user(held.userId)
  return {
    id: held.id,
    description: user ? `${kind.name}, ${fullName(user)}` : kind.name,
    status: !expiresOn || expiresOn > soon ? 'ok' : expiresOn < today ? 'expired' : 'warning',
    created_time: `${held.issuedOn}T09:00:00`,
    issue_date: held.issuedOn,
    expiry_time: expiresOn && `${expiresOn}T00:00:00`,
    // The picture's path is built from the record's id, so the file has to lie under that name.
    attachment: () => asked.file(`demo/qualifications/${held.id}.png`),
    is_active: true,
    competency: showQualification(kind),
    induction: showQualification(kind),
  }
}
