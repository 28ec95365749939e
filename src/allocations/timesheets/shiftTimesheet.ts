import { getDigitalDocket } from '#/data/queryapi/reads'
import type { LegacyAllocation } from '#/data/queryapi/records'
import { newTimesheet, type TimesheetValues } from '#/timesheets/legacy/form/timesheetValues'
import { isoDatePart } from '#/util/dates'

/**
 * What the timesheet of a shift begins with; null when the docket that goes along can't be had. The worker has most likely
 * used the first of their assets.
 */
export async function shiftTimesheet(
  allocation: LegacyAllocation,
  docketId?: string,
): Promise<TimesheetValues | null> {
  const docket = docketId ? await getDigitalDocket(docketId) : null
  if (docketId && !docket) return null
  const { date, order, order_task, my_assets } = allocation
  const known = {
    date: isoDatePart(date),
    client: order.client,
    project: order.project,
    task: order_task.task,
    assets: my_assets.slice(0, 1).map(({ asset }) => ({ id: asset.id })),
    docket,
  }
  return newTimesheet(known, allocation)
}
