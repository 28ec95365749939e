import { personalClient } from '../../clients/GraphQLBatchClient'
import { graphqlString } from '../fragment'

/** One setting of the tenant as it stands at the server now; null when there is none, or no answer. */
export async function getSettingValue(name: string): Promise<string | null> {
  const query = graphqlString`query getSettingValue($exact: Settings_Exact) { Settings(exact: $exact) { value } }`
  const answer = await personalClient.query<{ Settings?: { value?: string | null }[] | null }>({
    query,
    variables: { exact: { name } },
  })
  return (answer.success && answer.body.Settings?.[0]?.value) || null
}
