import { trackAllocationStatusChange } from '#/state/analytics/trackAllocationStatusChange'
import { OfflineStore } from '#/offline/OfflineStore'
import { operationsOf } from '#/offline/queue/lookups'
import { recordName } from '#/offline/queue/operationKinds'
import { contextOf } from '#/offline/queue/running'
import { repeatable, type Once, type Repeatable } from '../../clients/ApiClient'
import { success, type ApiResult } from '../../clients/ApiResult'
import { getCommandClient } from '../../clients/clients'
import {
  changeAllocationStatusOffline,
  checkinAllocationOffline,
  checkoutAllocationOffline,
  noteSentChange,
  statusOfAnswer,
  type AllocationAnswer,
  type KeptResult,
} from '../offline/allocations'
import { isOnItsWay } from '../offline/lists/keepUnsent'
import { atCheckOut, changesSince, essenceOf, type Essence } from '../offline/timesheetFields'
import { sendOnce, type Sending, type Write } from '#/data/writing/sendOnce'
import { tries } from '#/data/writing/tries'
import { AllocationStatusId, type LegacyAllocation } from '../records'
import { DataStore } from '../stores/DataStore'
import type { CheckOutPayload, Place } from './payloads'
import { ask } from './findArrived'
import { putTimesheets } from './timesheets'

const post = <Body>(path: string, body: object, options: Once | Repeatable): Promise<ApiResult<Body>> =>
  getCommandClient().post(`/allocations/${path}`, body, !options.isQuiet, undefined, options)

/** Confirms or declines. */
export const answerAllocation = (
  command: 'confirm' | 'decline',
  id: number,
  options: Repeatable = repeatable,
): Promise<ApiResult<unknown>> => post(command, { items: [{ id }] }, options)

/** The server would refuse a check-out before its check-in, and let an earlier answer count. */
const mustQueue = (id: number) => OfflineStore.isOffline || isOnItsWay(`allocation:${id}`)

/** Confirms or declines; it is queued without a connection, and behind what still waits. */
export async function changeAllocationStatus(
  allocation: LegacyAllocation,
  statusId: AllocationAnswer,
): Promise<KeptResult> {
  const { id } = allocation
  trackAllocationStatusChange(statusId, String(id))
  if (mustQueue(id)) return changeAllocationStatusOffline(allocation, statusId)
  const command = statusId === AllocationStatusId.confirmed ? 'confirm' : 'decline'
  const answer = await answerAllocation(command, id)
  if (answer.success) await noteSentChange(id, { status: statusOfAnswer(statusId) })
  return answer
}

export interface CheckIn {
  id: number
  /** With its offset. */
  check_in_time: string
  check_in_geolocation?: Place | null
}

const isSameTime = (one: string | null | undefined, other: string) =>
  !!one && Date.parse(one) === Date.parse(other)

const checkIn: Write<CheckIn, ApiResult<unknown>, { id: number; time: string }> = {
  name: 'checkIn',
  essence: ({ id, check_in_time: time }) => ({ id, time }),
  async find({ id, time }) {
    const [row] = await ask<{ check_in_time: string | null }>('Allocations', 'check_in_time', { id })
    return isSameTime(row?.check_in_time, time) ? success(null) : undefined
  },
  send: ({ id, ...check }, options) => post(`${id}/checkin`, check, options),
}

type CheckOut = CheckOutPayload & { id: number }
interface CheckOutAnswer {
  /** The one that the server has made of it. */
  timesheet?: { id: number } | null
  /** Of one that has arrived before, with what it has told. */
  check_out_time?: string | null
  sent?: Essence
}

const checkOut: Write<CheckOut, ApiResult<CheckOutAnswer>, { id: number; time: string; said: Essence }> = {
  name: 'checkOut',
  essence: ({ id, check_out_time: time, ...said }) => ({ id, time, said: essenceOf(said) }),
  async find({ id, time, said }, { arrived }) {
    // Its time doesn't tell whether a correction has come as well: that is sent again.
    if (arrived) return undefined
    const [row] = await ask<CheckOutAnswer>('Allocations', 'check_out_time timesheet { id }', { id })
    return row?.timesheet && isSameTime(row.check_out_time, time)
      ? success({ ...row, sent: said })
      : undefined
  },
  async correct(arrived, payload, { isQuiet }) {
    const { timesheet, sent = {} } = arrived.body!
    // Others may have corrected the rest meanwhile.
    const change = { ...changesSince(sent, atCheckOut(payload)), id: timesheet!.id }
    const answer = await putTimesheets({ timesheets: [change], reportError: !isQuiet })
    return answer.success ? arrived : answer
  },
  send: ({ id, ...payload }, options) => post(`${id}/checkout`, payload, options),
}

const draftOf = (id: number) => ({ draft: String(id), isStored: true })
export const sendCheckIn = (
  check: CheckIn,
  sending: Sending = draftOf(check.id),
): Promise<ApiResult<unknown>> => sendOnce(checkIn, check, sending)
export const sendCheckOut = (
  check: CheckOut,
  sending: Sending = draftOf(check.id),
): Promise<ApiResult<CheckOutAnswer>> => sendOnce(checkOut, check, sending)

/** The timesheet of the shift may be what it has left. */
export const hasUnansweredCheckOut = async (id: number): Promise<boolean> =>
  !!(await tries.find(checkOut.name, String(id)))

/** `time` has its offset. */
export async function checkinAllocation(
  allocation: LegacyAllocation,
  time: string,
  position?: Place | null,
): Promise<KeptResult> {
  const { id } = allocation
  // Whoever had no answer was there at the first tap.
  const first = (await tries.find(checkIn.name, String(id)))?.content as { time: string } | undefined
  const check_in_time = first?.time ?? time
  if (mustQueue(id)) return checkinAllocationOffline(allocation, check_in_time, position)
  const check = { check_in_time, ...(position && { check_in_geolocation: position }) }
  const answer = await sendCheckIn({ id, ...check })
  if (answer.success) await noteSentChange(id, check)
  return answer
}

/** The server has refused the check-in, or not got it yet: the worker corrects it together with the check-out. */
const isCheckedInHere = (id: number) =>
  operationsOf(recordName('allocation', id)).some(
    (change) => contextOf(change).action === 'allocationCheckin',
  )

/** The server makes a timesheet of it. */
export async function checkoutAllocation(
  allocation: LegacyAllocation,
  payload: CheckOutPayload,
): Promise<KeptResult> {
  const { id } = allocation
  if (mustQueue(id) || isCheckedInHere(id)) return checkoutAllocationOffline(allocation, payload)
  const answer = await sendCheckOut({ ...payload, id })
  if (!answer.success) return answer
  const { check_out_time = payload.check_out_time } = answer.body
  const timesheet = answer.body.timesheet as LegacyAllocation['timesheet']
  await noteSentChange(id, { check_out_time, ...(timesheet && { timesheet }) })
  DataStore.allocations.flushCache()
  return answer
}
