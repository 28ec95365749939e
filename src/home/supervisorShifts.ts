import type {
  SupervisorShiftsQuery,
  MyDayTimesheetFragment,
  MyDayAllocationFragment,
} from '#/data/dashboard/documents'
import { earliestStart, formatEndTime, formatIsoTime, latestEnd } from '#/util/dates'
import { isServerId } from '#/offline/isServerId'
import type { SavedItem } from '#/offline/SavedItemsStore'
import { cardPlace } from '#/allocations/locationSource'
import { shiftSiteDiaryStatus, type SupervisorShiftSiteDiary } from './siteDiaries'

/** One order that the user supervises on a day, as its card shows it. */
export interface SupervisorShift {
  /** Latitude and longitude. */
  mapCenter: [number, number] | null
  location?: string | null
  clientName?: string | null
  projectName?: string | null
  /** User ids. */
  projectSupervisors: readonly number[]
  /** The order's global id. */
  orderId?: string
  orderDbId?: number
  orderName?: string | null
  /** Absent while they aren't known. */
  siteDiaries?: SupervisorShiftSiteDiary[]
  /** As it is shown. */
  startAt?: string
  endAt?: string
  /** The start as wall-clock time, to sort by. */
  startsAt?: string | null
  date: string
}

/** With the shift in which the user works as a supervisor of that order, if there is one. */
export interface SupervisorShiftEntry extends SupervisorShift {
  trackingAllocation?: MyDayAllocationFragment
  timesheet?: MyDayTimesheetFragment
}

type Order = NonNullable<SupervisorShiftsQuery['supervisorOrders']>['edges'][number]['node']

const times = (ranges: { startAt?: string | null; endAt?: string | null }[]) => {
  const whole = ranges.filter(({ startAt, endAt }) => startAt && endAt)
  const [start, end] = [earliestStart(whole), latestEnd(whole)]
  return start && end
    ? { startAt: formatIsoTime(start), endAt: formatEndTime(start, end), startsAt: start }
    : {}
}

interface Draft {
  date?: string
  order?: { id?: number } | null
}

/**
 * The new diaries that the device keeps for a day, by the order's database id. Of several the one changed first stays. What
 * changes one that was handed in has the server's id.
 */
export function draftsOfDay(date: string, drafts: readonly SavedItem[]): Map<number, string> {
  const found = drafts.flatMap(({ savedId, item }): [number, string][] => {
    const draft = item as Draft
    return draft.date === date && draft.order?.id && !isServerId(savedId)
      ? [[Number(draft.order.id), savedId]]
      : []
  })
  return new Map(found)
}

interface Context {
  date: string
  userId: number | undefined
  drafts: ReadonlyMap<number, string>
}

export function toSupervisorShift(order: Order, { date, userId, drafts }: Context): SupervisorShift {
  const { project } = order
  const draft = drafts.get(order.orderId)
  const siteDiaries = (order.siteDiaries?.edges ?? []).map(({ node }): SupervisorShiftSiteDiary => ({
    isLegacy: false,
    id: node.id,
    createdBy: node.createdBy,
    status: shiftSiteDiaryStatus(node),
  }))
  if (draft && userId !== undefined)
    siteDiaries.push({ isLegacy: true, id: draft, createdBy: { workerId: userId }, status: 'Pending' })
  const shifts = (order.orderRoles?.edges ?? []).flatMap(({ node }) =>
    (node.shifts?.edges ?? []).map((edge) => edge.node),
  )
  return {
    ...cardPlace(order, project),
    ...times(shifts),
    clientName: order.client?.name,
    projectName: project?.name,
    projectSupervisors: project?.supervisors ?? [],
    orderId: order.id,
    orderDbId: order.orderId,
    orderName: order.name,
    siteDiaries,
    date,
  }
}

/** A supervisor's own shift: its time and place, with the diaries of its order. */
export function toEntry(
  trackingAllocation: MyDayAllocationFragment,
  date: string,
  shifts: readonly SupervisorShift[] | undefined,
): SupervisorShiftEntry {
  const { order, site, shift } = trackingAllocation
  return {
    ...cardPlace(order, site?.project),
    ...times(shift ? [shift] : []),
    clientName: site?.client?.name,
    projectName: site?.project?.name,
    projectSupervisors: site?.project?.supervisors ?? [],
    orderId: order?.id,
    orderDbId: order?.orderId,
    orderName: order?.name,
    siteDiaries: shifts && (shifts.find(({ orderId }) => orderId === order?.id)?.siteDiaries ?? []),
    date,
    trackingAllocation,
  }
}
