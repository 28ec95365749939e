/*
 * Asks the server for a document of a form result, and emails a form result. The preview is a
 * GraphQL mutation that yields just a path, while the email is a POST through the command client,
 * wrapped in sendEmail.
 */
import { AppStore } from '#/state/stores/AppStore'
import { repeatable } from '../../clients/ApiClient'
import { getCommandClient } from '../../clients/clients'
import { mutationClient, type QueryResult } from '../../clients/GraphQLBatchClient'
import type { EntityId } from '../stores/entityTypes'
import type { EmailRequest } from './documents'
import { sendEmail } from './email'

const preview = `mutation previewFormResult($id: Int!) { FormResults { preview(id: $id) { document_path } } }`

/** The address of the document that the server makes of a result as it has it; nothing when it makes none. */
export async function previewFormResult(id: EntityId): Promise<string | undefined> {
  type Answer = { FormResults: { preview: { document_path: string } | null } | null }
  const answer = await mutationClient.mutation<Answer>(
    { query: preview, variables: { id: Number(id) } },
    true,
    repeatable,
  )
  // A failed answer, a null FormResults and a null preview all end as undefined, so the caller
  // can't tell them apart.
  return answer.success ? answer.body.FormResults?.preview?.document_path : undefined
}

export function emailFormResult(
  email: EmailRequest,
  id: EntityId,
  draft: string,
): Promise<QueryResult<unknown>> {
  const { from, recipient: to, subject, body: message } = email
  // One object serves both as the description given to sendEmail and as the posted body, so the
  // two can't differ.
  const sent = { fromName: AppStore.user?.fullName, from, to, subject, message }
  return sendEmail({ formResult: id, sent }, draft, (options) =>
    getCommandClient().post(`/form-results/${id}/email`, sent, true, undefined, options),
  )
}
