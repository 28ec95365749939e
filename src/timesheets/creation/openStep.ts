import { cacheId } from '#/data/dashboard/cacheId'
import { saveRecentRecords } from '#/data/dashboard/recentRecords'
import { RouteStore } from '#/state/navigation/RouteStore'

type Step =
  '/timesheet/new/site/:id' | '/timesheet/new/role/:id' | '/timesheet/new/asset/:id' | '/timesheet/new/:id'

/** Opens a step of a new timesheet. What was chosen before lies on the device: a phone may end the app at any time. */
export function openStep(step: Step, id: string): void {
  void saveRecentRecords(cacheId('Timesheet', id))
  RouteStore.push(step, { id })
}
