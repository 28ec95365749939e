import { decided } from '#/data/clients/ApiClient'
import {
  editLeaveRequest,
  getLeaveRequest,
  type LeaveRequestDetailFragment,
} from '#/data/dashboard/documents'
import { readAnew } from '#/data/dashboard/readAnew'
import { runMutation, type SaveResult } from '#/data/dashboard/runMutation'
import { decideAgain } from '#/data/writing/asShown'
import { isStoredAt } from '#/util/isStoredAt'

type ShownPhoto = Pick<LeaveRequestDetailFragment, 'id' | 'attachmentUrl'>

/** A request has one photo: no other takes the place of one that its worker has added by another device. */
export const changePhoto = ({ id, attachmentUrl }: ShownPhoto, attachmentPath: string): Promise<SaveResult> =>
  decideAgain({
    name: 'leavePhoto',
    shown: attachmentUrl || null,
    read: async () => (await readAnew(getLeaveRequest, { id })).leaveRequest?.attachmentUrl || null,
    show: (newest) => newest,
    isDone: (newest) => isStoredAt(newest, attachmentPath),
    send: () =>
      runMutation(editLeaveRequest, { variables: { id, input: { attachmentPath } }, sending: decided }),
  })
