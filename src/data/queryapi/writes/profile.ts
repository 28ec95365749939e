import { AppStore } from '#/state/stores/AppStore'
import { mutationClient, type QueryResult } from '../../clients/GraphQLBatchClient'
import { graphqlString } from '../fragment'
import { getLeaveRequestList, getProfile } from '../reads/people'
import type { Unavailability } from '../records'
import { DataStore } from '../stores/DataStore'
import type { EntityId } from '../stores/entityTypes'
import { PagedStore } from '../stores/PagedStore'
import { underOneName } from './underOneName'
import { unlessArrived } from './unlessArrived'

const ownId = () => Number(AppStore.token!.user_id)

/** Fails with the server's error when it does not take the password. */
export async function updatePassword({ password }: { password: string }): Promise<void> {
  const query = graphqlString`mutation updateOwnPassword($password: String!) {
    Users { updateOwnPassword(password: $password) { id } }
  }`
  const answer = await mutationClient.mutation({ query, variables: { password } })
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
  const answer = await mutationClient.mutation({ query, variables: { user } })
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
  const answer = await mutationClient.mutation({ query, variables: { id, unavailability } })
  if (answer.success) DataStore.profile.updateItem(id, { unavailability })
  return answer
}

export interface LeaveRequestCreate {
  /** Local times. */
  start_datetime: string
  end_datetime: string
  leave_type: { id: EntityId }
}

const dayOf = (time: string) => time.slice(0, 10)

/** Whether an earlier try has left such a request, when only its answer was lost. */
async function findLeaveRequest(sent: LeaveRequestCreate): Promise<object | undefined> {
  PagedStore.leaveRequests.flushCache()
  const requests = await getLeaveRequestList()
  if (!requests) throw new Error('Unable to tell whether the leave request has arrived')
  return requests.find(
    (one) =>
      dayOf(one.start_datetime) === dayOf(sent.start_datetime) &&
      dayOf(one.end_datetime) === dayOf(sent.end_datetime) &&
      one.leave_type?.id === Number(sent.leave_type.id),
  )
}

export async function addLeaveRequest(request: LeaveRequestCreate): Promise<QueryResult<unknown>> {
  const query = graphqlString`mutation addLeaveRequest($leave_request: LeaveRequestCreate!) {
    LeaveRequests { create(leave_request: $leave_request) { id } }
  }`
  const leave_request = { ...request, user: { id: ownId() } }
  const answer = await underOneName<QueryResult<unknown>>(leave_request, (options) =>
    unlessArrived<unknown, QueryResult<unknown>>(
      options,
      () => findLeaveRequest(request),
      () => mutationClient.mutation({ query, variables: { leave_request } }, true, options),
    ),
  )
  if (answer.success) PagedStore.leaveRequests.flushCache()
  return answer
}

export async function deleteLeaveRequest(id: EntityId): Promise<QueryResult<unknown>> {
  const query = graphqlString`mutation deleteLeaveRequest($id: Int!) { LeaveRequests { delete(id: $id) { id } } }`
  const answer = await mutationClient.mutation({ query, variables: { id: Number(id) } })
  if (answer.success) PagedStore.leaveRequests.remove(id)
  return answer
}
