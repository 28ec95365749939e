import { mutationClient, type QueryResult } from '../../clients/GraphQLBatchClient'
import { graphqlString } from '../fragment'
import type { EntityId } from '../stores/entityTypes'
import { PagedStore } from '../stores/PagedStore'
import type { DocketCreate } from './payloads'
import { underOneName } from './underOneName'

const preview = graphqlString`mutation previewDigitalDocket($docket: DigitalDocketPreview!) {
  DigitalDockets { preview(docket: $docket) { document_path } }
}`

/** The address of the document that the server would make of a docket; nothing when it makes none. */
export async function previewDigitalDocket(docket: object): Promise<string | undefined> {
  type Answer = { DigitalDockets: { preview: { document_path: string } | null } | null }
  const answer = await mutationClient.mutation<Answer>({ query: preview, variables: { docket } })
  return answer.success ? answer.body.DigitalDockets?.preview?.document_path : undefined
}

export interface DigitalDocketEmail {
  id: number
  /** Addresses. */
  emails: string[]
  from?: string
  subject?: string
  body?: string
}

const email = graphqlString`mutation sendDocketResultEmail($emails: DigitalDocketEmail!) {
  DigitalDockets { email(emails: $emails) { success } }
}`

/** The caller tells of a failure in its own words. */
export const sendDocketResultEmail = (
  emails: DigitalDocketEmail,
): Promise<QueryResult<{ DigitalDockets: { email: { success: boolean } } }>> =>
  underOneName(emails, (options) =>
    mutationClient.mutation({ query: email, variables: { emails } }, false, options),
  )

interface NewDocket {
  Dockets: { create: { id: EntityId } }
}

const create = graphqlString`mutation addDocket($docket: DocketCreate!) {
  Dockets { create(docket: $docket) { id } }
}`

/** Sends a photographed paper docket. */
export async function addDocket(docket: DocketCreate): Promise<QueryResult<NewDocket>> {
  const answer = await underOneName(docket, (fetchOptions) =>
    mutationClient.mutation<NewDocket>({ query: create, variables: { docket } }, true, fetchOptions),
  )
  if (answer.success) PagedStore.dockets.flushCache()
  return answer
}
