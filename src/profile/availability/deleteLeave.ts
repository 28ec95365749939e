import { decideAsShown } from '#/data/writing/asShown'
import type { OlderLeaveRequest } from '#/data/queryapi/records'
import { deleteLeaveRequest, readLeave } from '#/data/queryapi/writes/profile'

interface Deleted {
  success: boolean
}

/** Deletes leave as it was `shown`. What is gone by now is deleted. */
export const deleteLeave = (shown: OlderLeaveRequest): Promise<Deleted> =>
  decideAsShown<OlderLeaveRequest | undefined, Deleted>({
    name: 'olderLeaveDeletion',
    shown,
    read: async () => (await readLeave()).find(({ id }) => id === shown.id),
    show: (newest) => newest,
    isDone: (newest) => !newest,
    send: () => deleteLeaveRequest(shown.id),
  })
