/*
 * Answers the GraphQL queries and mutations about orders and works out the fields of the types
 * they return. A resolver decodes global ids where it is given them, lets the world modules judge
 * and change the records, and hands back stored rows. The entries under `types` then take such a
 * row as their parent and derive the remaining fields from it and from `work`. Nothing is kept
 * here between requests: the records come in through `work`, and `caller.user` tells whose view is
 * wanted.
 */
import type { AddOrderJournalInput } from '#/data/dashboard/documents'
import { Refusal } from '../../http'
import type { Order, OrderMessage, OrderRole } from '../../world'
import { diaryState, outputUntil, progressUntil } from '../../world/diaries'
import { addMessage, messagesOf } from '../../world/messages'
import { needSupervision, shiftsOf, supervisedOrders } from '../../world/orders'
import { ordersOn, requestableShifts, requestShift } from '../../world/shifts'
import { dayOf } from '../../world/times'
import { connection, type Page } from '../connection'
import { address, fields, storedFile, type TypeSet } from '../context'
import { databaseId, globalId } from '../ids'
import { search } from '../search'

/**
 * Takes no paging arguments, so these fields hand over their full list. A missing list counts as
 * empty, which lets an order without a project answer `projectDocuments` with an empty connection.
 */
const whole = (rows: unknown[] | null | undefined) => connection(rows ?? [])

export const orderTypes: TypeSet = {
  queries: {
    order: (_, { dbId }: { dbId?: number }, { work }) => work.orders.need(dbId),
    supervisorOrders: (_, { date, ...args }: { date: string; search?: string }, { work, caller }) => {
      const fits = search(args.search)
      // The search runs over one joined text, so a term can match the id, the order's name, the
      // client or the project. A missing project adds an empty string, because `join` writes
      // undefined as nothing.
      return connection(
        supervisedOrders(work, caller.user, date).filter((order) =>
          fits(
            [
              order.id,
              order.name,
              work.clients.need(order.clientId).name,
              work.projects.get(order.projectId)?.name,
            ].join(' '),
          ),
        ),
      )
    },
    orderAttachment: (_, { id }: { id: string }, context) => {
      const wanted = databaseId(id, 'OrderAttachment')
      // Attachments are held inside their orders, so the search goes through the lists of all
      // orders until the id matches.
      const found = context.work.orders
        .all()
        .flatMap(({ attachments }) => attachments)
        .find((attachment) => attachment.id === wanted)
      if (!found) throw new Refusal(404, 'There is no such attachment')
      return found
    },
    orderProjectDocument: (
      _,
      { projectDocumentId, orderId }: { projectDocumentId: string; orderId: string },
      { work },
    ) => {
      const order = work.orders.need(databaseId(orderId, 'Order'))
      const wanted = databaseId(projectDocumentId, 'ProjectDocument')
      // The search stays within the documents of the order's own project. A document of another
      // project is refused although it exists, and an order without a project ends in the same
      // refusal through `?.`.
      const found = work.projects.get(order.projectId)?.documents.find(({ id }) => id === wanted)
      if (!found) throw new Refusal(404, 'The order has no such document')
      return found
    },
    orderJournals: (_, { identifier }: { identifier: number }, { work, caller }) =>
      connection(messagesOf(work, caller.user, identifier)),
    orderProgress: (_, args: { orderId: string; progressAsOf: string }, { work, caller }) => {
      const order = needSupervision(work, caller.user, databaseId(args.orderId, 'Order'))
      // Takes in the diaries of this order whatever their date. `progressAsOf` bears on the actual
      // amount alone, so an activity first reported after that day still gets a row.
      const reported = work.diaries
        .where(({ orderId }) => orderId === order.id)
        .flatMap(({ progress }) => progress.map(({ activityId }) => activityId))
      const budgets = new Map(order.activities.map(({ activityId, budget }) => [activityId, budget]))
      // Budgeted activities come first, then those that were merely reported, each once. With
      // budgets for 1 and 2 and reports on 2, 3 and 3 the list is 1, 2, 3, and activity 3 shows a
      // budgeted amount of 0.
      const activityIds = [...new Set([...budgets.keys(), ...reported])]
      return connection(
        activityIds.map((activityId) => ({
          id: globalId('OrderActivityProgress', `${order.id}${activityId}`),
          activityId,
          budgetedAmount: budgets.get(activityId) ?? 0,
          actualAmount: progressUntil(work, order.id, activityId, args.progressAsOf),
        })),
      )
    },
    // `date` is split off so that `connection` is given the paging arguments alone.
    workerOrders: (_, { date, ...page }: Page & { date: string }, { work }) =>
      connection(ordersOn(work, date), page),
    workerOrderShifts: (_, { orderId, ...page }: Page & { orderId: string }, { work, caller }) =>
      connection(requestableShifts(work, caller.user, databaseId(orderId, 'Order')), page),
  },
  mutations: {
    // `??` fills in for null as well as for a field that was not sent, but it keeps an explicit
    // false: `displayInMobile: false` stays false, while leaving it out gives true.
    addOrderJournal: (_, { input }: { input: AddOrderJournalInput }, context) => ({
      journal: addMessage(context.work, context.caller.user, {
        orderId: input.identifier,
        comment: input.comment ?? '',
        attachment: input.attachment ? storedFile(context, input.attachment) : null,
        displayInMobile: input.displayInMobile ?? true,
      }),
    }),
    requestShift: (_, { shiftId }: { shiftId: string }, { work, caller }) => {
      const id = databaseId(shiftId, 'ShiftNode')
      requestShift(work, caller.user, id)
      // Read from the store after the request is made, so the answer shows the shift as it stands
      // then.
      return { shift: work.shifts.need(id) }
    },
  },
  types: {
    Order: fields<Order>({
      status: ({ status }) => ({ id: status, name: status }),
      client: ({ clientId }, _, { work }) => work.clients.need(clientId),
      // Read with `get`, unlike the client, because an order may have no project; the other
      // readers here use `?.` for the same reason.
      project: ({ projectId }, _, { work }) => work.projects.get(projectId),
      contacts: ({ contacts }) => whole(contacts),
      attachments: ({ attachments }) => whole(attachments),
      projectDocuments: ({ projectId }, _, { work }) => whole(work.projects.get(projectId)?.documents),
      orderActivities: ({ activities }, _, { work }) =>
        whole(activities.map(({ activityId }) => ({ activity: work.activities.need(activityId) }))),
      orderRoles: (order, _, { work }) => whole(work.orderRoles.where(({ orderId }) => orderId === order.id)),
      // Puts the whole order, not its output, under `output`. The resolvers of OutputQuantity take
      // that order as their parent, since `progress` needs more than the output itself. An order
      // without an output stops here.
      quantities: (order) => order.output && { id: order.id, output: order },
      // Without a date the diaries of all days are given. Diaries that are not started are left
      // out either way.
      siteDiaries: (order, { date }: { date?: string }, { work }) =>
        whole(
          work.diaries.where(
            (diary) =>
              diary.orderId === order.id &&
              (!date || diary.date === date) &&
              diaryState(diary) !== 'NOT_STARTED',
          ),
        ),
      totalOrderRoleCount: (order, _, { work }) =>
        work.orderRoles.where(({ orderId }) => orderId === order.id).length,
      totalShiftCount: ({ id }, _, { work }) => shiftsOf(work, id).length,
    }),
    OrderAttachment: fields<{ file: string }>({ url: ({ file }, _, context) => address(context, file) }),
    ProjectDocument: fields<{ file: string }>({ url: ({ file }, _, context) => address(context, file) }),
    OrderRole: fields<OrderRole>({
      // Both limits are inclusive and optional, and a shift counts by the day it starts. One that
      // begins late on `endDate` and runs past midnight is in; one that began the evening before
      // `startDate` is out.
      shifts: ({ id }, { startDate, endDate }: { startDate?: string; endDate?: string }, { work }) =>
        whole(
          work.shifts.where(
            ({ orderRoleId, startAt }) =>
              orderRoleId === id &&
              (!startDate || dayOf(startAt) >= startDate) &&
              (!endDate || dayOf(startAt) <= endDate),
          ),
        ),
    }),
    OutputQuantity: fields<Order>({
      // The `!` here and below relies on `quantities`, which passes an order on only when it has
      // an output.
      id: ({ output }) => globalId('OutputQuantity', output!.id),
      expectedAmount: ({ output }) => output!.expectedAmount,
      description: ({ output }) => ({ id: output!.id, name: output!.description }),
      unit: ({ output }) => ({ id: output!.id, code: output!.unit }),
      // Without `until` the progress is counted up to the current day of `work`.
      progress: (order, { until }: { until?: string }, { work }) =>
        outputUntil(work, order, until ?? work.today()),
    }),
    OrderJournal: fields<OrderMessage>({
      attachment: ({ attachment }, _, context) =>
        attachment && { path: attachment, url: address(context, attachment) },
      createdBy: ({ userId }, _, { work }) => work.user(userId),
      actionedBy: ({ userId }, _, { work }) => work.nameOf(userId),
    }),
  },
}
