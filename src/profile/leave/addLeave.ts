import {
  addWorkerLeaveRequest,
  workerLeaveRequests,
  type LeaveRequestFragment,
} from '#/data/dashboard/documents'
import { runMutation } from '#/data/dashboard/runMutation'
import { takesWriteKeys } from '#/data/endpoints/endpoints'
import { underOneName } from '#/data/queryapi/writes/underOneName'
import { AppStore } from '#/state/stores/AppStore'
import { encodeGlobalId } from '#/util/globalId'
import { isoDatePart } from '#/util/dates'
import { listPageSize } from '#/util/listPaging'
import { insertNewLeaveRequest, timeFilterOf } from './insertNewLeaveRequest'
import { toLeaveTimes } from './leaveDates'

export interface NewLeave {
  leaveTypeId: string
  startDate: string
  endDate: string
  description?: string
  attachmentPath?: string
}

/** Asks for leave; true when the server has the request, also from an earlier try whose answer was lost. */
export async function addLeave({ startDate, endDate, ...leave }: NewLeave): Promise<boolean> {
  const workerId = encodeGlobalId('WorkerV2', AppStore.user!.user_id)!
  const input = { workerId, ...leave, ...toLeaveTimes(startDate, endDate) }
  const { success } = await underOneName(input, async ({ idempotencyKey, isRepeated }) => {
    if (isRepeated && !takesWriteKeys) {
      const hasArrived = await findLeave(input)
      if (hasArrived !== false) return { success: !!hasArrived }
    }
    const answer = await runMutation(addWorkerLeaveRequest, {
      variables: { input },
      context: { writeKey: idempotencyKey },
    })
    const added = answer.data?.addLeaveRequest?.leaveRequest
    if (answer.success && added) insertNewLeaveRequest(added)
    return answer
  })
  return success
}

interface Sought {
  leaveTypeId: string
  startAt: string
  endAt: string
}

/** Whether such a request stands; nothing when nobody can tell. The list on the device is then the server's newest. */
async function findLeave({ leaveTypeId, startAt, endAt }: Sought): Promise<boolean | undefined> {
  const isSought = ({ type, status, ...found }: LeaveRequestFragment) =>
    type?.id === leaveTypeId &&
    (status === 'PENDING' || status === 'APPROVED') &&
    isoDatePart(found.startAt ?? '') === isoDatePart(startAt) &&
    isoDatePart(found.endAt ?? '') === isoDatePart(endAt)
  try {
    const answer = await AppStore.graphClient?.query({
      query: workerLeaveRequests,
      variables: { first: listPageSize, timeFilter: timeFilterOf({ endAt }) },
      fetchPolicy: 'network-only',
    })
    return answer?.data?.workerLeaveRequests?.edges.some(({ node }) => isSought(node))
  } catch (error) {
    console.error('[gt]: Unable to tell whether a leave request has arrived:', error)
    return undefined
  }
}
