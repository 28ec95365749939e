import { DateTime } from 'luxon'
import { Refusal } from '../http'
import { diaryState } from '../world/diaries'
import { isBreak } from '../world/hours'
import { allocationsOf, shiftsOf } from '../world/orders'
import { leaveOf } from '../world/leave'
import { dayOf } from '../world/times'
import type { Activity, Allocation, FormResult, Order, Qualification } from '../world'
import type { Asked } from './asked'
import { selectRows, type ListArguments } from './conditions'
import type { Arguments, Fields } from './execute'
import { ORDER_TAGS, orderStatuses, showContact } from './views/orders'
import { showMaterial, showQualification, showSupplier, showWorkItem } from './views/things'
import {
  ordersAround,
  orderOf,
  ownAllocations,
  supervisedOrders,
  teamAllocations,
  teamTimesheets,
} from './visible'

interface List<Row> {
  rows(asked: Asked, args: ListArguments): Row[]
  show(asked: Asked, row: Row): Fields
  /** Conditions that are no fields of the record, by their name. */
  conditions?: Record<string, (asked: Asked, row: Row) => unknown>
  /** Where its date-times without an offset are meant, when not on the asking device. */
  zone?: string
}

/** Keeps the type of a list's rows to itself, so that lists of all kinds fit one table. */
function list<Row>({ rows, show, conditions = {}, zone }: List<Row>) {
  return (asked: Asked, args: Arguments): Fields[] => {
    const shown = rows(asked, args).map((row) => ({ row, fields: show(asked, row) }))
    const valueOf = ({ row, fields }: { row: Row; fields: Fields }, name: string) =>
      name in conditions ? conditions[name](asked, row) : conditionValue(fields, name)
    return selectRows(shown, args, valueOf, zone ?? asked.zone).map(({ fields }) => fields)
  }
}

/** "client_name" is the name of the record's client, unless it has a field of that name itself. */
function conditionValue(fields: Fields, name: string): unknown {
  if (name in fields) return plain(made(fields[name]))
  for (let end = name.lastIndexOf('_'); end > 0; end = name.lastIndexOf('_', end - 1)) {
    const prefix = name.slice(0, end)
    if (!(prefix in fields)) continue
    const inner = made(fields[prefix])
    const read = (record: unknown) => record && conditionValue(record as Fields, name.slice(end + 1))
    return Array.isArray(inner) ? inner.map(read) : read(inner)
  }
  throw new Refusal(400, `This list has no condition "${name}"`)
}

const made = (value: unknown) => (typeof value === 'function' ? value({}) : value)

/** A record stands for its name or kind in a condition. */
function plain(value: unknown): unknown {
  if (typeof value !== 'object' || value === null || Array.isArray(value)) return value
  const { name, type, id } = value as Fields
  return name ?? type ?? id
}

const allocations = (rows: (asked: Asked) => Allocation[]) =>
  list<Allocation>({
    rows: (asked) => rows(asked),
    show: (asked, row) => asked.show.allocation(row),
    conditions: {
      day: ({ work }, row) => dayOf(work.shifts.need(row.shiftId).startAt),
      client_id: (asked, row) => orderOf(asked, row).clientId,
      project_id: (asked, row) => orderOf(asked, row).projectId,
      task_id: ({ work }, row) => work.orderRoles.need(work.shifts.need(row.shiftId).orderRoleId).roleId,
      asset_id: (_, row) => row.assetId,
      // An order on which people work was confirmed before.
      order_status: (asked, row) => {
        const { status } = orderOf(asked, row)
        return status === 'IN_PROGRESS' ? 'confirmed' : status.toLowerCase()
      },
    },
  })

const formResults = (rows: (asked: Asked) => FormResult[]) =>
  list<FormResult>({
    rows: (asked) => rows(asked),
    show: (asked, row) => asked.show.formResult(row),
    conditions: {
      asset_id: (asked, row) =>
        asked.older.formSubjects.get(row.id)?.asset ?? allocationOf(asked, row)?.assetId,
      order_task_date: (asked, row) => {
        const allocation = allocationOf(asked, row)
        const shift = allocation && asked.work.shifts.need(allocation.shiftId)
        return shift && { order_task_id: shift.orderRoleId, order_task_date: dayOf(shift.startAt) }
      },
    },
  })

const allocationOf = ({ work }: Asked, { allocationId }: FormResult) => work.allocations.get(allocationId)

const orders = (rows: (asked: Asked) => Order[]) =>
  list<Order>({
    rows: (asked) => rows(asked),
    show: (asked, row) => asked.show.order(row),
    conditions: {
      supplier_name: () => null,
      status: (_, { status }) => status.toLowerCase(),
      has_allocations_on_date: ({ work }, { id }) =>
        shiftsOf(work, id)
          .filter((shift) => allocationsOf(work, shift.id).length)
          .map(({ startAt }) => dayOf(startAt)),
    },
  })

const timesheets = (rows: (asked: Asked) => ReturnType<typeof teamTimesheets>) =>
  list({ rows, show: (asked: Asked, row) => asked.show.timesheet(row) })

type Kind = Qualification['kind']

const held = (kind: Kind, whose: (asked: Asked) => number[]) =>
  list({
    rows: (asked) => {
      const users = whose(asked)
      return asked.work.heldQualifications.where(
        ({ userId, qualificationId }) =>
          users.includes(userId) && asked.work.qualifications.need(qualificationId).kind === kind,
      )
    },
    show: (asked, row) => asked.show.held(row),
    conditions: { user_id: (_, { userId }) => userId },
  })

const missing = (kind: Kind) =>
  list({
    rows: ({ work, user }) =>
      work.qualifications.where(
        (one) =>
          one.kind === kind &&
          !work.heldQualifications.find(
            ({ userId, qualificationId }) => userId === user.userId && qualificationId === one.id,
          ),
      ),
    show: (_, row) => showQualification(row),
  })

const me = ({ user }: Asked) => [user.userId]
const everyone = ({ work }: Asked) => work.users().map(({ userId }) => userId)

/** What people can choose: a break is entered as its minutes. */
const workActivities = ({ work }: Asked) =>
  work.activities.where(({ id }) => !isBreak(work, { activityId: id, startAt: '' }))

const users = (rows: (asked: Asked) => ReturnType<Asked['work']['users']>) =>
  list({
    rows,
    show: (asked: Asked, row) => asked.show.user(row),
    conditions: { type: () => 'groundtally' },
  })

const documents = ({ work }: Asked) =>
  work.projects.all().flatMap((project) => project.documents.map((document) => ({ ...document, project })))

const ATTACHMENT = { id: 5, type: 'attachment', label: 'Attachment', description: '' }

/** Every list by the name of its root field. */
export const lists: Record<string, (asked: Asked, args: Arguments) => Fields[]> = {
  Activities: list<Activity>({ rows: workActivities, show: (asked, row) => asked.show.activity(row) }),
  ProjectActivities: list({
    rows: (asked) =>
      workActivities(asked).flatMap((activity) =>
        activity.projectIds.map((projectId) => ({ activity, projectId })),
      ),
    show: (asked, { activity, projectId }) => ({
      id: projectId * 1000 + activity.id,
      project: () => asked.show.project(asked.work.projects.need(projectId)),
      activity: asked.show.activity(activity),
      sort_order: activity.sortOrder,
      name: activity.name,
    }),
  }),
  Allowances: list({
    rows: ({ work }) => work.allowances.all(),
    show: (_, { id, name, sortOrder }) => ({ id, name, sort_order: sortOrder }),
  }),

  Allocations: allocations(ownAllocations),
  TeamAllocations: allocations(teamAllocations),
  SupervisorAllocations: allocations(teamAllocations),
  OrderAllocations: allocations((asked) => asked.work.allocations.where(({ userId }) => userId !== null)),
  AssetAllocations: allocations(({ work }) => work.allocations.where(({ assetId }) => assetId !== null)),

  Forms: list({ rows: ({ work }) => work.forms.all(), show: (asked, row) => asked.show.form(row) }),
  FormResults: formResults((asked) => {
    const around = ordersAround(asked)
    return asked.work.formResults.where(
      ({ createdBy, orderId }) => createdBy === asked.user.userId || around.has(orderId ?? 0),
    )
  }),
  AssetFormResults: formResults(({ work }) => work.formResults.all()),
  TeamFormResults: formResults(({ work }) => work.formResults.all()),

  DigitalDocketTemplates: list({
    rows: ({ work }) => work.docketTemplates.all(),
    show: (asked, row) => asked.show.template(row),
  }),
  DigitalDockets: list({
    rows: (asked) => {
      const around = ordersAround(asked)
      return asked.work.digitalDockets.where(
        ({ createdBy, orderId }) => createdBy === asked.user.userId || around.has(orderId ?? 0),
      )
    },
    show: (asked, row) => asked.show.digitalDocket(row),
    conditions: {
      digital_docket_title: ({ work }, { templateId }) => work.docketTemplates.need(templateId).title,
    },
  }),

  Timesheets: timesheets(({ work, user }) => work.timesheets.where(({ userId }) => userId === user.userId)),
  SupervisorTimesheets: timesheets(teamTimesheets),

  Orders: orders(({ work }) => work.orders.all()),
  SupervisorOrders: orders(supervisedOrders),
  OrderStatuses: list({ rows: () => orderStatuses, show: (_, { id, name }) => ({ id, name }) }),
  OrderTasks: list({
    rows: ({ work }) => work.orderRoles.all(),
    show: (asked, row) => asked.show.orderRole(row),
  }),
  // A shift has none of its own: those of its project hold.
  OrderTaskWorkItems: () => [],
  ProjectWorkItems: list({
    rows: ({ work, caller }) =>
      work.activities.where(({ externalId }) => caller.tenant.codesItsWork && externalId !== null),
    show: (_, activity) => ({
      ...showWorkItem(activity),
      work_item: showWorkItem(activity),
      is_active: true,
    }),
    conditions: { project_id: ({ work }) => work.projects.all().map(({ id }) => id) },
  }),
  Projects: list({ rows: ({ work }) => work.projects.all(), show: (asked, row) => asked.show.project(row) }),
  ProjectDocuments: list({
    rows: ({ work }) => work.projects.all(),
    show: (_, { id, name }) => ({
      id,
      project_id: id,
      type: 'bim360',
      attachment: `/project/b.${id}/folder/urn-folder/item/model-${id}/version/2`,
      document: {
        id,
        name: `${name} model`,
        attachment: null,
        type: { id: 6, type: 'bim360', label: 'BIM 360', description: '' },
        tags: [],
      },
    }),
  }),

  Assets: list({ rows: ({ work }) => work.assets.all(), show: (asked, row) => asked.show.asset(row) }),
  AssetAttachments: () => [],
  AssetDocuments: list({
    rows: ({ work }) => work.assets.all(),
    show: (asked, asset) => ({
      id: asset.id,
      name: `${asset.name} manual`,
      asset_id: asset.id,
      asset: asked.show.asset(asset),
      is_disabled: false,
      document: {
        id: asset.id,
        name: `${asset.name} manual`,
        attachment: null,
        type: ATTACHMENT,
        tags: [],
      },
      file_attachment: asked.file(`demo/assets/${asset.model}.pdf`),
      expiry_date: `${asked.work
        .now()
        .plus({ days: asset.id % 90 })
        .toISODate()}T00:00:00`,
      expiry_number: null,
      expiry_number_alert: null,
      expiry_date_alert: null,
      status: asset.id % 90 < 30 ? 'warning' : 'ok',
    }),
  }),
  Materials: list({ rows: ({ work }) => work.materials.all(), show: (_, row) => showMaterial(row) }),
  MaterialTransactions: list({
    rows: ({ work }) => work.materialTransactions.all(),
    show: (asked, row) => asked.show.materialTransaction(row),
  }),
  Suppliers: list({ rows: ({ work }) => work.suppliers.all(), show: (_, row) => showSupplier(row) }),

  Contacts: list({
    rows: ({ work }) =>
      work.orders.all().flatMap((order) => order.contacts.map((contact) => ({ contact, order }))),
    show: (asked, { contact, order }) => showContact(asked, contact, order),
  }),
  Documents: list({
    rows: documents,
    show: (asked, { id, label, file, project }) => ({
      id,
      name: `${label}, ${project.name}`,
      tags: [],
      type: ATTACHMENT,
      attachment: () => asked.file(file),
    }),
  }),
  JournalEntries: list({
    rows: (asked) => {
      const around = ordersAround(asked)
      return asked.work.messages
        .where(({ orderId, displayInMobile }) => displayInMobile && around.has(orderId))
        .sort((a, b) => b.addedAt - a.addedAt)
    },
    show: (asked, message) => ({
      id: message.id,
      module: 'orders',
      module_name: 'orders',
      identifier: message.orderId,
      date_added: message.addedAt,
      actioned_by: asked.work.nameOf(message.userId),
      comment: message.comment,
      attachment: () => asked.file(message.attachment),
    }),
    conditions: { date_added: (_, { addedAt }) => DateTime.fromSeconds(addedAt, { zone: 'utc' }).toISO() },
    zone: 'utc',
  }),

  Crew: users(({ work, user }) =>
    work.users().filter(({ userId, isActive }) => isActive && userId !== user.userId),
  ),
  Users: users(({ work }) => work.users().filter(({ isActive }) => isActive)),
  Profile: users(({ user }) => [user]),
  MyCompetencies: held('competency', me),
  MyInductions: held('induction', me),
  TeamCompetencies: held('competency', everyone),
  TeamInductions: held('induction', everyone),
  MissingCompetencies: missing('competency'),
  MissingInductions: missing('induction'),

  LeaveTypes: list({
    rows: ({ work }) => work.leaveTypes.all(),
    show: (_, { id, type, label }) => ({ id, type, label }),
  }),
  LeaveRequests: list({
    rows: ({ work, user }) => leaveOf(work, user).filter(({ status }) => status !== 'CANCELLED'),
    show: ({ work }, { id, startAt, endAt, typeId }) => ({
      id,
      start_datetime: startAt.slice(0, 19),
      end_datetime: endAt.slice(0, 19),
      leave_type: () => work.leaveTypes.need(typeId),
    }),
  }),

  SiteDiaries: list({
    rows: (asked, { exact }) => {
      const supervised = new Set(supervisedOrders(asked).map(({ id }) => id))
      return asked.work.diaries.where((diary) => {
        const state = diaryState(diary)
        const isShown =
          state !== 'NOT_STARTED' && (state !== 'PENDING_SUBMISSION' || exact?.include_in_progress)
        return supervised.has(diary.orderId) && Boolean(isShown)
      })
    },
    show: (asked, row) => asked.show.diary(row),
    conditions: { include_in_progress: () => [true, false] },
  }),

  Settings: list({
    rows: ({ caller }) => Object.entries(caller.tenant.settings),
    show: (_, [name, value]) => ({
      id: name,
      name,
      label: name,
      description: '',
      value,
      type: 'text',
      is_readonly: false,
      is_autoload: true,
      is_user_editable: false,
    }),
  }),
  Tags: list({
    rows: () => ORDER_TAGS,
    show: (_, { id, name }) => ({ id, name, type: 'order', description: '', color: '#4DA2F8' }),
  }),
}
