import { decideAgain } from '#/data/writing/asShown'
import { decided } from '#/data/clients/ApiClient'
import {
  cancelWorkerLeaveRequest,
  getLeaveRequest,
  type LeaveRequestDetailFragment,
} from '#/data/dashboard/documents'
import { readAnew } from '#/data/dashboard/readAnew'
import { runMutation, type SaveResult } from '#/data/dashboard/runMutation'

export type ShownLeave = Pick<LeaveRequestDetailFragment, 'id' | 'status' | 'startAt' | 'endAt'>

const show = (leave: ShownLeave | null | undefined) => [leave?.status, leave?.startAt, leave?.endAt]

/** Cancels a request that still is as its worker sees it: the office may have answered meanwhile. */
export function cancelLeave(shown: ShownLeave): Promise<SaveResult> {
  const variables = { id: shown.id }
  return decideAgain({
    name: 'leaveCancellation',
    shown: show(shown),
    read: async () => (await readAnew(getLeaveRequest, variables)).leaveRequest,
    show,
    isDone: (newest) => newest?.status === 'CANCELLED',
    send: () => runMutation(cancelWorkerLeaveRequest, { variables, sending: decided }),
  })
}
