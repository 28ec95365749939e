import { getDigitalDocket } from '#/data/queryapi/reads'
import type { LegacyAllocation } from '#/data/queryapi/records'
import { newTimesheet, type TimesheetValues } from '#/timesheets/legacy/form/timesheetValues'
import { isoDatePart } from '#/util/dates'

/** What the timesheet of a shift begins with. The worker has most likely used the first of their assets. */
export async function shiftTimesheet(
  allocation: LegacyAllocation,
  docketId?: string,
): Promise<TimesheetValues> {
  const { date, order, order_task, my_assets } = allocation
  const known = {
    date: isoDatePart(date),
    client: order.client,
    project: order.project,
    task: order_task.task,
    assets: my_assets.slice(0, 1).map(({ asset }) => ({ id: asset.id })),
    docket: docketId ? await getDigitalDocket(docketId) : null,
  }
  return newTimesheet(known, allocation)
}
