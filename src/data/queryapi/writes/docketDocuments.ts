/*
 * Asks the back end for a preview of a digital docket, has a docket result e-mailed, and creates
 * dockets from photographs. The preview is a plain mutation sent with `repeatable`, while the
 * e-mail and the photographed docket go through `sendOnce` under the caller's draft id, with
 * `nobodyCanTell` in place of a look-up. Creating a photographed docket also flushes the paged
 * dockets.
 */
import { repeatable } from '../../clients/ApiClient'
import { mutationClient, type QueryResult } from '../../clients/GraphQLBatchClient'
import { nobodyCanTell, sendOnce, type Write } from '#/data/writing/sendOnce'
import { graphqlString } from '../fragment'
import type { EntityId } from '../stores/entityTypes'
import { PagedStore } from '../stores/PagedStore'
import type { DocketCreate } from './payloads'
import { sendEmail } from './email'
import { fingerprint } from './findArrived'

const preview = graphqlString`mutation previewDigitalDocket($docket: DigitalDocketPreview!) {
  DigitalDockets { preview(docket: $docket) { document_path } }
}`

/** The address of the document that the server would make of a docket; nothing when it makes none. */
export async function previewDigitalDocket(docket: object): Promise<string | undefined> {
  type Answer = { DigitalDockets: { preview: { document_path: string } | null } | null }
  const answer = await mutationClient.mutation<Answer>(
    { query: preview, variables: { docket } },
    true,
    repeatable,
  )
  // A failed call, a null `DigitalDockets` and a null `preview` all end as undefined, so a caller
  // can't tell a failure from a docket without a document.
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
  draft: string,
): Promise<QueryResult<{ DigitalDockets: { email: { success: boolean } } }>> =>
  sendEmail(emails, draft, (options) =>
    mutationClient.mutation({ query: email, variables: { emails } }, false, options),
  )

interface NewDocket {
  Dockets: { create: { id: EntityId } }
}

const create = graphqlString`mutation addDocket($docket: DocketCreate!) {
  Dockets { create(docket: $docket) { id } }
}`

const photoDocket: Write<DocketCreate, QueryResult<NewDocket>, object> = {
  name: 'photoDocket',
  // The query API has no list of them.
  find: nobodyCanTell,
  // The picture is reduced to its length and a 32-bit sum, `3/96354` for the data `abc`, so the
  // essence stays small and another picture nearly always changes it.
  essence: ({ image, ...said }) => ({ ...said, image: fingerprint(image.data) }),
  send: (docket, options) =>
    mutationClient.mutation<NewDocket>({ query: create, variables: { docket } }, true, options),
}

/** Sends a photographed paper docket. */
export async function addDocket(docket: DocketCreate, draft: string): Promise<QueryResult<NewDocket>> {
  const answer = await sendOnce(photoDocket, docket, { draft })
  // Lists read earlier lack the new docket; after a failure they still hold, so they stay.
  if (answer.success) PagedStore.dockets.flushCache()
  return answer
}
