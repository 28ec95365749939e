import { AppStore } from '#/state/stores/AppStore'
import type { ApiResult } from '../../clients/ApiResult'
import { getCommandClient } from '../../clients/clients'
import { mutationClient } from '../../clients/GraphQLBatchClient'
import type { EntityId } from '../stores/entityTypes'
import type { EmailRequest } from './documents'
import { underOneName } from './underOneName'

const preview = `mutation previewFormResult($id: Int!) { FormResults { preview(id: $id) { document_path } } }`

/** The address of the document that the server makes of a result as it has it; nothing when it makes none. */
export async function previewFormResult(id: EntityId): Promise<string | undefined> {
  type Answer = { FormResults: { preview: { document_path: string } | null } | null }
  const answer = await mutationClient.mutation<Answer>({ query: preview, variables: { id: Number(id) } })
  return answer.success ? answer.body.FormResults?.preview?.document_path : undefined
}

export function emailFormResult(email: EmailRequest, id: EntityId): Promise<ApiResult> {
  const { from, recipient: to, subject, body: message } = email
  const sent = { fromName: AppStore.user?.fullName, from, to, subject, message }
  return underOneName({ formResult: id, sent }, (options) =>
    getCommandClient().post(`/form-results/${id}/email`, sent, true, undefined, options),
  )
}
