/*
 * Gets what opens a BIM 360 model and asks for a document's latest version. `getViewableToken`
 * looks in `AppStore.integrationTokens` first and generates a token only when that one is missing
 * or has expired. It does not store what it gets, so the caller has to hand the token to
 * `keepViewableToken`.
 */
import { AppStore } from '#/state/stores/AppStore'
import { serverNow } from '#/util/serverTime'
import { repeatable } from '../clients/ApiClient'
import { mutationClient, personalClient, type QueryResult } from '../clients/GraphQLBatchClient'
import { graphqlString } from './fragment'

const TOKEN = 'BIM360'

/** Opens the models at their host. */
export interface ViewableToken {
  access_token: string
  refresh_token: string
  expiry_date: string
}

const generateViewable = graphqlString`mutation generateViewable {
  BIM360 { generateViewableToken { access_token refresh_token expiry_date } }
}`

/** One serves for the session, as long as it holds. Null when there is none to be had. */
export async function getViewableToken(): Promise<ViewableToken | null> {
  const kept = AppStore.integrationTokens[TOKEN] as ViewableToken | undefined
  // A date that does not parse gives `NaN`, which is never greater than the clock, so such a token
  // counts as expired and a new one is generated.
  if (kept && Date.parse(kept.expiry_date) > serverNow()) return kept
  const answer = await mutationClient.mutation<{
    BIM360: { generateViewableToken: ViewableToken | null } | null
  }>({ query: generateViewable }, false, repeatable)
  // A missing body, a null `BIM360` and a null token all come out as null.
  return answer.body?.BIM360?.generateViewableToken ?? null
}

export const keepViewableToken = (token: ViewableToken): void =>
  AppStore.setIntegrationToken(TOKEN, { ...token })

const getLatestVersion = graphqlString`query getBIMDocLatestVersion($urn: String!) {
  BIM360Document(document_urn: $urn) { latestVersion }
}`

/** The server fills in folder and version itself. */
const pathOf = (projectId: string, documentId: string) =>
  `/project/${projectId}/folder/:folder_id/item/${documentId}/version/:saved_version_number`

export const getBIMDocLatestVersion = (
  projectId: string,
  documentId: string,
): Promise<QueryResult<{ BIM360Document: { latestVersion: string } | null }>> =>
  personalClient.query({ query: getLatestVersion, variables: { urn: pathOf(projectId, documentId) } }, false)
