import { decideAsShown } from '#/data/asShown'
import { repeatable } from '#/data/clients/ApiClient'
import {
  cancelWorkerLeaveRequest,
  getLeaveRequest,
  type LeaveRequestDetailFragment,
} from '#/data/dashboard/documents'
import { readAnew } from '#/data/dashboard/readAnew'
import { runMutation, type SaveResult } from '#/data/dashboard/runMutation'
import { tryReading } from '#/data/reading'
import { inThisSession } from '#/state/session'

export type ShownLeave = Pick<LeaveRequestDetailFragment, 'id' | 'status' | 'startAt' | 'endAt'>
type Newest = LeaveRequestDetailFragment | null | undefined

const isCancelled = (newest: Newest) => newest?.status === 'CANCELLED'
const show = (leave: ShownLeave | null | undefined) => [leave?.status, leave?.startAt, leave?.endAt]

/** Cancels a request that still is as its worker sees it: the office may have answered meanwhile. */
export function cancelLeave(shown: ShownLeave): Promise<SaveResult> {
  const { id } = shown
  const read = async () => (await readAnew(getLeaveRequest, { id })).leaveRequest
  return decideAsShown<Newest, SaveResult>({
    name: 'leaveCancellation',
    shown: show(shown),
    read,
    show: (newest) => show(isCancelled(newest) ? shown : newest),
    async send(newest) {
      if (isCancelled(newest)) return { success: true }
      const here = inThisSession()
      const variables = { id }
      const result = await here(runMutation(cancelWorkerLeaveRequest, { variables, sending: repeatable }))
      const now = result.isUnanswered && (await here(tryReading(read())))
      return now && now.success && isCancelled(now.data) ? { success: true } : result
    },
  })
}
