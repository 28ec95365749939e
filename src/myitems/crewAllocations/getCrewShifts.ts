import { getOfflineList } from '#/data/queryapi/offline/lists/updateOfflineList'
import { getCrewAllocationList, type CrewDayParams } from '#/data/queryapi/reads/allocations'
import type { EntityId } from '#/data/queryapi/stores/entityTypes'
import { OfflineStore } from '#/offline/OfflineStore'
import { isoDatePart } from '#/util/dates'
import type { CrewShift } from './CrewAllocationStore'

/** Who works when on a day; without a connection those who work beside the user. */
export const getCrewShifts = (day: CrewDayParams): Promise<readonly CrewShift[] | null> =>
  OfflineStore.isOffline ? getStoredCrewShifts(day) : getCrewAllocationList(day)

async function getStoredCrewShifts(wanted: CrewDayParams): Promise<CrewShift[] | null> {
  const [crews, allocations] = await Promise.all([
    getOfflineList('allocationsMyTeam'),
    getOfflineList('allocations'),
  ])
  if (!crews || !allocations) return null
  const shifts = new Map<number, CrewShift>()
  for (const { id, my_team } of crews) {
    const order = allocations.find((allocation) => allocation.id === id)?.order
    if (!order) continue
    for (const member of my_team)
      if (isoDatePart(member.date) === wanted.date) shifts.set(member.id, { ...member, order })
  }
  const fits = (id: EntityId | null | undefined, chosen: EntityId | null | undefined) =>
    !chosen || String(id) === String(chosen)
  return [...shifts.values()].filter(
    ({ user, order, order_task }) =>
      fits(order.client?.id, wanted.clientId) &&
      fits(order.project?.id, wanted.projectId) &&
      fits(order_task.task.id, wanted.taskId) &&
      fits(user?.id, wanted.userId),
  )
}
