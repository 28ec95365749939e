import { repairNewTimesheet, settleRepair, type Repair } from '#/data/queryapi/offline/repairTimesheet'
import type { TimesheetPayload } from '#/data/queryapi/writes/payloads'
import { putTimesheets } from '#/data/queryapi/writes/timesheets'
import { isMe } from '#/state/isMe'
import { inThisSession } from '#/state/session'
import { correctTimesheet } from '../changes/correctTimesheet'
import { areMeant } from '../crew/areMeant'
import { valuesOf, type SubmittedTimesheet } from '../form/timesheetValues'

/** All that a worker says of their day; the rest is known of the shift. */
const nothingSaid = {
  activities: [],
  allowances: [],
  breakTime: '',
  comments: '',
  location: '',
  photo: { number: '', image: null },
  docket: null,
}

/**
 * Sends hours that were written on the device and refused. A shift has one timesheet: where somebody else has written it
 * meanwhile, they go into that one, and the worker decides whose count.
 */
export async function repairWritten(
  own: SubmittedTimesheet,
  whose: Pick<TimesheetPayload, 'user' | 'order' | 'allocation'>,
  repair: Repair,
): Promise<{ success?: boolean }> {
  const here = inThisSession()
  const isSupervisor = !isMe(whose.user)
  const timesheet = { ...own, ...whose }
  const isMeant = async () => !isSupervisor || areMeant([timesheet], String(repair.record.id))
  const answer = await here(repairNewTimesheet(timesheet, repair, isMeant))
  if (!answer.taken) return answer
  const first = { ...valuesOf(repair.record), ...nothingSaid }
  return here(
    correctTimesheet({ id: answer.taken, isSupervisor, own, first }, async (update) => {
      const saved = await here(putTimesheets({ timesheets: [update] }))
      if (saved.success) await here(settleRepair(repair))
      return saved
    }),
  )
}
