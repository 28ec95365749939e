/*
 * Sends what a worker did with an allocation: the answer to it, the check-in and the check-out.
 * Each uploader reads the record from the offline list when its turn comes, so the latest state
 * goes out, and hands the response to `taken`. A check-out also carries the timesheet made on the
 * device, whose id then gives way to that of the server.
 */
import { trackAllocationStatusChange } from '#/state/analytics/trackAllocationStatusChange'
import { getOfflineList } from '../lists/updateOfflineList'
import type { Uploader } from '#/offline/queue/queueHost'
import { repeatable } from '../../../clients/ApiClient'
import { answerAllocation, sendCheckIn, sendCheckOut } from '../../writes/allocations'
import { adoptServerId } from '../adoptServerId'
import { taken } from '../outcome'
import { atCheckOut, photoDocketOf, toSend } from '../timesheetFields'
import { recordOf, sendingOf } from './common'

const syncStatus =
  (command: 'confirm' | 'decline'): Uploader =>
  async (operation) => {
    const { id, status } = await recordOf('allocations', operation)
    taken(await answerAllocation(command, id, { ...repeatable, exponentialBackOff: true, isQuiet: true }))
    // Comes after `taken`, so an answer on which that throws is not counted.
    trackAllocationStatusChange(status.id, String(id))
  }

export const syncAllocationConfirm = syncStatus('confirm')
export const syncAllocationDecline = syncStatus('decline')

export const syncAllocationCheckin: Uploader = async (operation) => {
  const { id, check_in_time, check_in_geolocation } = await recordOf('allocations', operation)
  // Without a stored position the spread adds nothing, and the field is left out.
  const position = check_in_geolocation && { check_in_geolocation }
  taken(await sendCheckIn({ id, check_in_time: check_in_time!, ...position }, sendingOf(operation)))
}

export const syncAllocationCheckout: Uploader = async (operation) => {
  const allocation = await recordOf('allocations', operation)
  const timesheet = (await getOfflineList('timesheets'))?.find(({ id }) => id === allocation.timesheet?.id)
  if (!timesheet) throw new Error(`The timesheet of allocation ${allocation.id} is gone`)
  // The fields below the spread win over those of the timesheet.
  const body = {
    ...atCheckOut(toSend(timesheet)),
    check_out_geolocation: allocation.check_out_geolocation,
    check_out_time: allocation.check_out_time!,
    docket: photoDocketOf(timesheet, `docket_#${timesheet.docket?.number ?? ''}`),
    email_summary: timesheet.email_summary ?? { recipient: '' },
    user: { id: allocation.user!.id },
  }
  const answer = taken(await sendCheckOut({ ...body, id: allocation.id }, sendingOf(operation)))
  if (!answer.timesheet) return
  const adoption = { kind: 'timesheet', oldId: String(timesheet.id), newId: answer.timesheet.id } as const
  // Until the timesheet has its server id, syncTimesheetUpdate throws NoAnswer for its later
  // edits.
  await adoptServerId(operation, adoption)
}
