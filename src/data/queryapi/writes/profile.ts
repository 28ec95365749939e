import { AppStore } from '#/state/stores/AppStore'
import { repeatable } from '../../clients/ApiClient'
import { success } from '../../clients/ApiResult'
import { mutationClient, type QueryResult } from '../../clients/GraphQLBatchClient'
import { sendOnce, type Write } from '#/data/writing/sendOnce'
import { graphqlString } from '../fragment'
import { getLeaveRequestList, getProfile } from '../reads/people'
import type { OlderLeaveRequest, Unavailability } from '../records'
import { DataStore } from '../stores/DataStore'
import type { EntityId } from '../stores/entityTypes'
import { PagedStore } from '../stores/PagedStore'

const ownId = () => Number(AppStore.token!.user_id)

/** Fails with the server's error when it does not take the password. */
export async function updatePassword({ password }: { password: string }): Promise<void> {
  const query = graphqlString`mutation updateOwnPassword($password: String!) {
    Users { updateOwnPassword(password: $password) { id } }
  }`
  const answer = await mutationClient.mutation({ query, variables: { password } }, true, repeatable)
  if (!answer.success) throw answer.error
}

/** What is absent stays as it is; null empties it. */
export interface DetailsChange {
  first_name?: string | null
  last_name?: string | null
  contact_number?: string | null
  date_of_birth?: string | null
  email?: string | null
  address?: Partial<Record<'full_address' | 'postcode' | 'state' | 'suburb', string | null>>
  emergency_contact?: { contact_number?: string | null; name?: string | null }
  /** The path of an uploaded picture. */
  user_pic?: string | null
  usi?: string | null
}

export async function updateMyDetails(details: DetailsChange): Promise<QueryResult<unknown>> {
  const query = graphqlString`mutation updateUser($user: UserUpdate!) { Users { update(user: $user) { id } } }`
  const user = { id: String(ownId()), ...details, move_auth_on_email_change: true }
  const answer = await mutationClient.mutation({ query, variables: { user } }, true, repeatable)
  if (answer.success) {
    DataStore.profile.flushCache()
    await getProfile()
  }
  return answer
}

export async function updateUnavailability(unavailability: Unavailability): Promise<QueryResult<unknown>> {
  const query = graphqlString`mutation updateUnavailability($id: Int!, $unavailability: UserUnavailabilityUpdate!) {
    Users { updateUnavailability(id: $id, unavailability: $unavailability) { id } }
  }`
  const id = ownId()
  const answer = await mutationClient.mutation({ query, variables: { id, unavailability } }, true, repeatable)
  if (answer.success) DataStore.profile.updateItem(id, { unavailability })
  return answer
}

export interface LeaveRequestCreate {
  /** Local times. */
  start_datetime: string
  end_datetime: string
  leave_type: { id: EntityId }
}

const createLeave = graphqlString`mutation addLeaveRequest($leave_request: LeaveRequestCreate!) {
  LeaveRequests { create(leave_request: $leave_request) { id } }
}`

/** Also for the list on the screen. */
export async function readLeave(): Promise<OlderLeaveRequest[]> {
  PagedStore.leaveRequests.flushCache()
  const requests = await getLeaveRequestList()
  if (!requests) throw new Error('Unable to tell which leave requests there are')
  return requests
}

/** One for the same days that was there before may have been declined, which the list doesn't tell. */
const leaveRequest: Write<LeaveRequestCreate, QueryResult<unknown>> = {
  name: 'olderLeave',
  before: async () => (await readLeave()).map(({ id }) => id),
  async find(sent, { before = [] }) {
    const found = (await readLeave()).find(
      (one) =>
        !(before as number[]).includes(one.id) &&
        one.start_datetime.slice(0, 19) === sent.start_datetime.slice(0, 19) &&
        one.end_datetime.slice(0, 19) === sent.end_datetime.slice(0, 19) &&
        one.leave_type?.id === Number(sent.leave_type.id),
    )
    return found && success(found)
  },
  send: (request, options) => {
    const leave_type = { id: Number(request.leave_type.id) }
    const variables = { leave_request: { ...request, leave_type, user: { id: ownId() } } }
    return mutationClient.mutation({ query: createLeave, variables }, true, options)
  },
}

export async function addLeaveRequest(
  request: LeaveRequestCreate,
  draft: string,
): Promise<QueryResult<unknown>> {
  const answer = await sendOnce(leaveRequest, request, { draft })
  if (answer.success) PagedStore.leaveRequests.flushCache()
  return answer
}

export async function deleteLeaveRequest(id: EntityId): Promise<QueryResult<unknown>> {
  const query = graphqlString`mutation deleteLeaveRequest($id: Int!) { LeaveRequests { delete(id: $id) { id } } }`
  const answer = await mutationClient.mutation({ query, variables: { id: Number(id) } }, true, repeatable)
  if (answer.success) PagedStore.leaveRequests.remove(id)
  return answer
}
