import { repeatable } from '#/data/clients/ApiClient'
import {
  addWorkerLeaveRequest,
  type AddWorkerLeaveRequestMutation,
  cancelWorkerLeaveRequest,
  getLeaveRequest,
  type LeaveRequestFragment,
  workerLeaveRequests,
} from '#/data/dashboard/documents'
import { readAnew } from '#/data/dashboard/readAnew'
import { type MutationResult, runMutation } from '#/data/dashboard/runMutation'
import { tryReading } from '#/data/reading/reading'
import { sendOnce, type Write } from '#/data/writing/sendOnce'
import { AppStore } from '#/state/stores/AppStore'
import { encodeGlobalId } from '#/util/globalId'
import { isoDatePart } from '#/util/dates'
import { listPageSize } from '#/util/listPaging'
import { insertNewLeaveRequest, timeFilterOf } from './insertNewLeaveRequest'
import { toLeaveTimes } from './leaveDates'

interface NewLeave {
  leaveTypeId: string
  startDate: string
  endDate: string
  description?: string
  attachmentPath?: string
}

type Added = MutationResult<AddWorkerLeaveRequestMutation>

/** The same kind of leave on the same days. */
const isSameLeave = (request: LeaveRequestFragment, { leaveTypeId, startDate, endDate }: NewLeave) =>
  request.type?.id === leaveTypeId &&
  isoDatePart(request.startAt ?? '') === startDate &&
  isoDatePart(request.endAt ?? '') === endDate

const arrivedAs = (leaveRequest: LeaveRequestFragment): Added => ({
  success: true,
  data: { __typename: 'Mutation', addLeaveRequest: { __typename: 'LeaveRequestPayload', leaveRequest } },
})

const leaveWrite: Write<NewLeave, Added> = {
  name: 'leave',
  send({ startDate, endDate, ...leave }, sending) {
    const workerId = encodeGlobalId('WorkerV2', AppStore.user!.user_id)!
    const input = { workerId, ...leave, ...toLeaveTimes(startDate, endDate) }
    return runMutation(addWorkerLeaveRequest, { variables: { input }, sending })
  },
  async find(leave, { since }) {
    const { startDate, endDate, description } = leave
    const timeFilter = timeFilterOf(toLeaveTimes(startDate, endDate))
    const list = await readAnew(workerLeaveRequests, { first: listPageSize, timeFilter })
    // A day has one leave at most.
    const leaveRequest = list.workerLeaveRequests?.edges
      .map(({ node }) => node)
      .find(
        (request) =>
          (request.status === 'PENDING' || request.status === 'APPROVED') && isSameLeave(request, leave),
      )
    if (!leaveRequest) return undefined
    const { leaveRequest: found } = await readAnew(getLeaveRequest, { id: leaveRequest.id })
    const isMine =
      found?.createdBy?.id === found?.user?.id &&
      Date.parse(found?.createdAt ?? '') >= since &&
      (found?.description || '') === (description || '')
    return isMine ? arrivedAs(leaveRequest) : undefined
  },
  /**
   * Only the photo of a request can be changed: as long as nobody has answered it, it is withdrawn, and another one takes its
   * place. An approved leave stays.
   */
  async correct({ data }, leave, sending) {
    const { id } = data!.addLeaveRequest!.leaveRequest!
    const newest = await tryReading(readAnew(getLeaveRequest, { id }))
    if (!newest.success) return newest
    const leaveRequest = newest.data.leaveRequest
    if (leaveRequest?.status === 'APPROVED' && isSameLeave(leaveRequest, leave))
      return arrivedAs(leaveRequest)
    if (leaveRequest?.status === 'PENDING') {
      const { isUnanswered, error } = await runMutation(cancelWorkerLeaveRequest, {
        variables: { id },
        sending: repeatable,
      })
      if (isUnanswered) return { success: false, isUnanswered, error }
    }
    return leaveWrite.send(leave, sending, { since: 0 })
  },
}

/** Asks for leave; true when the server has the request, also from an earlier try whose answer was lost. */
export async function addLeave(leave: NewLeave, draft: string): Promise<boolean> {
  const { success, data } = await sendOnce(leaveWrite, leave, { draft, isStored: true, isQuiet: true })
  const added = data?.addLeaveRequest?.leaveRequest
  if (success && added) insertNewLeaveRequest(added)
  return success
}
