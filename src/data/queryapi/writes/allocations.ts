import { trackAllocationStatusChange } from '#/state/analytics/trackAllocationStatusChange'
import { OfflineStore } from '#/offline/OfflineStore'
import { sessionVar } from '#/util/sessionVar'
import type { FetchOptions } from '../../clients/ApiClient'
import type { ApiResult } from '../../clients/ApiResult'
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
import { isUnanswered } from '../offline/outcome'
import { AllocationStatusId, type LegacyAllocation } from '../records'
import { DataStore } from '../stores/DataStore'
import type { CheckOutPayload, Place } from './payloads'
import { findCheckOut, unlessArrived } from './unlessArrived'

const post = <Body>(path: string, body: object, options?: FetchOptions): Promise<ApiResult<Body>> =>
  getCommandClient().post(`/allocations/${path}`, body, true, undefined, options)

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
  const answer = await post(command, { items: [{ id }] })
  if (answer.success) await noteSentChange(id, { status: statusOfAnswer(statusId) })
  return answer
}

interface Try {
  time: string
  name: string
}

/** Check-ins and check-outs of which no answer came: the server may have them, so they go out again with their first time. */
const unansweredTries = sessionVar(() => new Map<string, Try>())

interface Check {
  allocation: LegacyAllocation
  what: 'checkin' | 'checkout'
  time: string
}

async function sendCheck<Body>(
  { allocation, what, time: now }: Check,
  offline: (time: string, sentAs?: string) => Promise<KeptResult>,
  online: (time: string, options: FetchOptions) => Promise<ApiResult<Body>>,
): Promise<ApiResult<Body> | KeptResult> {
  const key = `${allocation.id} ${what}`
  const earlier = unansweredTries().get(key)
  const { time, name } = earlier ?? { time: now, name: crypto.randomUUID() }
  if (mustQueue(allocation.id)) {
    const kept = await offline(time, earlier?.name)
    if (kept.success) unansweredTries().delete(key)
    return kept
  }
  const answer = await online(time, { idempotencyKey: name, isRepeated: !!earlier })
  if (isUnanswered(answer)) unansweredTries().set(key, { time, name })
  else unansweredTries().delete(key)
  return answer
}

/** `time` has its offset. */
export const checkinAllocation = (
  allocation: LegacyAllocation,
  time: string,
  position?: Place | null,
): Promise<KeptResult> =>
  sendCheck(
    { allocation, what: 'checkin', time },
    (check_in_time) => checkinAllocationOffline(allocation, check_in_time, position),
    async (check_in_time, options) => {
      const check = { check_in_time, ...(position && { check_in_geolocation: position }) }
      const answer = await post(`${allocation.id}/checkin`, check, options)
      if (answer.success) await noteSentChange(allocation.id, check)
      return answer
    },
  )

interface CheckOutAnswer {
  timesheet?: { id: number }
}

/** The server makes a timesheet of it. */
export const checkoutAllocation = (
  allocation: LegacyAllocation,
  payload: CheckOutPayload,
): Promise<KeptResult> =>
  sendCheck(
    { allocation, what: 'checkout', time: payload.check_out_time },
    (check_out_time, sentAs) => checkoutAllocationOffline(allocation, { ...payload, check_out_time }, sentAs),
    async (check_out_time, options) => {
      const { id } = allocation
      const answer = await unlessArrived<CheckOutAnswer, ApiResult<CheckOutAnswer>>(
        options,
        () => findCheckOut(id, check_out_time),
        () => post(`${id}/checkout`, { ...payload, check_out_time }, options),
      )
      if (!answer.success) return answer
      const timesheet = answer.body.timesheet as LegacyAllocation['timesheet']
      await noteSentChange(id, { check_out_time, ...(timesheet && { timesheet }) })
      DataStore.allocations.flushCache()
      return answer
    },
  )
