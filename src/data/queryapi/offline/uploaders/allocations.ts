import { trackAllocationStatusChange } from '#/state/analytics/trackAllocationStatusChange'
import { getOfflineList } from '../lists/updateOfflineList'
import type { Uploader } from '#/offline/queue/operationKinds'
import type { QueuedOperation } from '#/offline/queue/queuedChange'
import type { ApiResult } from '../../../clients/ApiResult'
import { getCommandClient } from '../../../clients/clients'
import { findCheckOut, unlessArrived } from '../../writes/unlessArrived'
import { adoptServerId } from '../adoptServerId'
import { taken } from '../outcome'
import { atCheckOut, photoDocketOf, toSend } from '../timesheetFields'
import { named, recordOf } from './common'

const send = <Answer>(path: string, body: object, operation: QueuedOperation): Promise<ApiResult<Answer>> =>
  getCommandClient().post<Answer>(`/allocations/${path}`, body, false, undefined, named(operation))

const post = async (path: string, body: object, operation: QueuedOperation) =>
  taken(await send(path, body, operation))

const syncStatus =
  (command: 'confirm' | 'decline'): Uploader =>
  async (operation) => {
    const { id, status } = await recordOf('allocations', operation)
    await post(command, { items: [{ id }] }, operation)
    trackAllocationStatusChange(status.id, String(id))
  }

export const syncAllocationConfirm = syncStatus('confirm')
export const syncAllocationDecline = syncStatus('decline')

export const syncAllocationCheckin: Uploader = async (operation) => {
  const { id, check_in_time, check_in_geolocation } = await recordOf('allocations', operation)
  const position = check_in_geolocation && { check_in_geolocation }
  await post(`${id}/checkin`, { check_in_time, ...position }, operation)
}

interface CheckOutAnswer {
  /** The one that the server has made of it. */
  timesheet?: { id: number }
}

export const syncAllocationCheckout: Uploader = async (operation) => {
  const allocation = await recordOf('allocations', operation)
  const timesheet = (await getOfflineList('timesheets'))?.find(({ id }) => id === allocation.timesheet?.id)
  if (!timesheet) throw new Error(`The timesheet of allocation ${allocation.id} is gone`)
  const body = {
    ...atCheckOut(toSend(timesheet)),
    check_out_geolocation: allocation.check_out_geolocation,
    check_out_time: allocation.check_out_time,
    docket: photoDocketOf(timesheet, `docket_#${timesheet.docket?.number ?? ''}`),
    email_summary: timesheet.email_summary ?? { recipient: '' },
    user: { id: allocation.user?.id },
  }
  const answer = taken(
    await unlessArrived<CheckOutAnswer, ApiResult<CheckOutAnswer>>(
      named(operation),
      () => findCheckOut(allocation.id, allocation.check_out_time),
      () => send(`${allocation.id}/checkout`, body, operation),
    ),
  )
  if (!answer.timesheet) return
  const adoption = { kind: 'timesheet', oldId: String(timesheet.id), newId: answer.timesheet.id } as const
  await adoptServerId(operation, adoption)
}
