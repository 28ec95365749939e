import { ServerError } from '@apollo/client'
import { AppStore } from '#/state/stores/AppStore'
import type { SessionUser } from '#/state/stores/SessionUser'
import { encodeGlobalId } from '#/util/globalId'
import { getMyWorkerDetails, type MyWorkerFragment } from '#/data/dashboard/documents'
import { Refusal } from './refusal'

/** The worker's record as the server has it now; null when there is none. Fails when it can't be asked, or refuses. */
export async function readWorker(userDbId: number | string): Promise<MyWorkerFragment | null> {
  try {
    const answer = await AppStore.graphClient!.query({
      query: getMyWorkerDetails,
      variables: { id: encodeGlobalId('WorkerV2', userDbId)! },
      fetchPolicy: 'no-cache',
    })
    if (answer.error) throw answer.error
    return answer.data?.worker ?? null
  } catch (error) {
    const isRefused = ServerError.is(error) && [401, 403].includes(error.statusCode)
    throw isRefused ? new Refusal('The server refuses the worker', { cause: error }) : error
  }
}

/** The user of the identity server's login paths, whose login tells nothing about the worker. */
export async function getUserDetails(who: {
  loginId: string | null
  tenantId: string
  tenantAddedAt?: string | number | null
  userDbId: number | string
}): Promise<SessionUser> {
  try {
    const worker = await readWorker(who.userDbId)
    if (!worker) throw new Error('There is no such worker')
    return {
      tenant_id: who.tenantId,
      user_id: Number(worker.workerId),
      username: worker.username ?? '',
      email: worker.email ?? null,
      is_project_supervisor: Number(worker.isProjectSupervisor ?? 0),
      is_role_supervisor: Number(worker.isRoleSupervisor ?? 0),
      fullName: worker.fullName ?? null,
      tenant_added_at: who.tenantAddedAt ? Number(who.tenantAddedAt) : null,
      login_id: who.loginId,
    }
  } catch (cause) {
    throw new Error('Failed to get user details.', { cause })
  }
}
