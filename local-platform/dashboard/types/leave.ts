/*
 * Lets workers list, request and cancel leave and replace the attachment of a request. Global ids
 * are turned into database ids here, and the functions of `world/leave` get the caller along with
 * them. Attachments arrive as a path, are stored through `storedFile` and get their address only
 * when read.
 */
import type {
  AddLeaveRequestInput,
  TimeFilterEnum,
  UpdateLeaveRequestInput,
} from '#/data/dashboard/documents'
import type { LeaveRequest } from '../../world'
import { cancelLeave, leaveOf, ownLeave, requestLeave } from '../../world/leave'
import { received } from '../../world/times'
import { connection, type Page } from '../connection'
import { address, fields, storedFile, type Context, type TypeSet } from '../context'
import { databaseId } from '../ids'

/**
 * Counted in characters. A longer description is cut, not refused: of 620 characters the first 500
 * are kept.
 */
const LONGEST = 500

/**
 * No path means no attachment, stored as null.
 */
const attachment = (context: Context, path: string | null | undefined) =>
  path ? storedFile(context, path) : null

export const leaveTypes: TypeSet = {
  queries: {
    // What remains after `timeFilter` is taken out is the paging, which goes to `connection`
    // untouched.
    workerLeaveRequests: (
      _,
      { timeFilter, ...page }: Page & { timeFilter?: TimeFilterEnum },
      { work, caller },
    ) => connection(leaveOf(work, caller.user, timeFilter), page),
    leaveRequestTypes: (_, page: Page, { work }) => connection(work.leaveTypes.all(), page),
    leaveRequest: (_, { id }: { id: string }, { work, caller }) =>
      ownLeave(work, caller.user, databaseId(id, 'LeaveRequest')),
  },
  mutations: {
    addLeaveRequest: (_, { input }: { input: AddLeaveRequestInput }, context) => {
      const { work, caller } = context
      // Refuses what is no time; the texts themselves stay as they were sent.
      received(input.startAt, work.timeZone)
      received(input.endAt, work.timeZone)
      // Each id is decoded for its own type. The description is shortened before it is stored, and
      // a missing one becomes null.
      return {
        leaveRequest: requestLeave(work, caller.user, {
          userId: databaseId(input.workerId, 'Worker'),
          typeId: databaseId(input.leaveTypeId, 'LeaveRequestType'),
          startAt: input.startAt,
          endAt: input.endAt,
          description: input.description?.slice(0, LONGEST) ?? null,
          attachment: attachment(context, input.attachmentPath),
        }),
      }
    },
    updateLeaveRequest: (_, { id, input }: { id: string; input: UpdateLeaveRequestInput }, context) => {
      const { work, caller } = context
      // Fetched through the caller, so the change below works on the id of a request that
      // `ownLeave` has let through.
      const request = ownLeave(work, caller.user, databaseId(id, 'LeaveRequest'))
      // Only the attachment is taken from the input. Left out, it stays as it is; sent as null, it
      // is removed.
      const changes =
        input.attachmentPath === undefined ? {} : { attachment: attachment(context, input.attachmentPath) }
      return { leaveRequest: work.leaveRequests.change(request.id, changes) }
    },
    cancelLeaveRequest: (_, { id }: { id: string }, { work, caller }) => ({
      leaveRequest: cancelLeave(work, caller.user, databaseId(id, 'LeaveRequest')),
    }),
  },
  types: {
    LeaveRequest: fields<LeaveRequest>({
      type: ({ typeId }, _, { work }) => work.leaveTypes.need(typeId),
      user: ({ userId }, _, { work }) => work.user(userId),
      attachmentUrl: (request, _, context) => address(context, request.attachment),
      createdBy: ({ createdBy }, _, { work }) => work.user(createdBy),
      // A request without a response has no such record, so this field and the two below go out as
      // null.
      respondedAt: ({ response }) => response?.at,
      respondedBy: ({ response }, _, { work }) => response && work.user(response.userId),
      comments: ({ response }) => response?.comments,
    }),
  },
}
