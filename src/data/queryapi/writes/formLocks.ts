import { repeatable } from '../../clients/ApiClient'
import { mutationClient, type QueryResult } from '../../clients/GraphQLBatchClient'
import { askRows, type Question } from '../askRows'
import type { EntityId } from '../stores/entityTypes'

/** Keeps others from editing a form result for some minutes. */
export interface FormResultLock {
  id: number
  form_result_id: number
  /** Both in UTC, without an offset. */
  locked_time: string
  expired_time: string
  /** The holder's user id. */
  locked_by: number
}

/** `isRefused`: the server has said no. Without it and without a lock nobody has answered. */
export interface LockAnswer {
  lock?: FormResultLock
  isRefused: boolean
}

const fields = 'id form_result_id locked_time locked_by expired_time'

async function send<Field extends string>(
  field: Field,
  type: string,
  id: EntityId,
  selects: string,
  showDialog: boolean,
): Promise<QueryResult<{ FormResults?: { [Name in Field]?: FormResultLock | null } | null }>> {
  const query = `mutation ${field}($input: ${type}) { FormResults { ${field}(input: $input) { ${selects} } } }`
  return mutationClient.mutation({ query, variables: { input: { id: Number(id) } } }, showDialog, repeatable)
}

const ask = (field: 'createLock' | 'refreshLock', type: string) => async (id: EntityId) => {
  const answer = await send(field, type, id, fields, false)
  const lock = answer.success ? answer.body.FormResults?.[field] : undefined
  return { lock: lock ?? undefined, isRefused: !answer.success && Array.isArray(answer.error) }
}

/** Neither says anything to the user: whoever edits the result does. */
export const createLock: (id: EntityId) => Promise<LockAnswer> = ask(
  'createLock',
  'FormResultLockCreateInput',
)
export const refreshLock: (id: EntityId) => Promise<LockAnswer> = ask(
  'refreshLock',
  'FormResultLockRefreshInput',
)

/** A lock that can't be given back ends by itself. */
export async function unlock(id: EntityId): Promise<void> {
  await send('unlock', 'FormResultLockDeleteInput', id, 'id', false)
}

export interface LockHolder {
  id: number
  full_name: string
  type: { label: string } | null
}

/** Who edits a result now, and who did last. */
export interface FormResultUse {
  lock: { locked_by: LockHolder | null } | null
  modified_time: string | null
  modified_by: { id: number } | null
}

const getLock: Question<FormResultUse> = {
  operation: 'getFormResultLock',
  field: 'FormResults',
  declares: { id: 'Int!' },
  selects: 'lock { locked_by { id full_name type { label } } } modified_time modified_by { id }',
}

/** Nothing when nobody answers. */
export const getFormResultLock = async (id: EntityId): Promise<FormResultUse | undefined> =>
  (await askRows(getLock, { id: Number(id) }, { isQuiet: true })).body?.[0]
