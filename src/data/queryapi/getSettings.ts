import { personalClient } from '../clients/GraphQLBatchClient'

/** One setting of the tenant, as the query API gives it. */
export interface TenantSetting {
  id: number
  name: string
  value: string
}

const query = /* GraphQL */ `
  query getSettings($exact: Settings_Exact, $fuzzy: Settings_Fuzzy) {
    Settings(exact: $exact, fuzzy: $fuzzy) {
      ...settingFragment
    }
  }
  fragment settingFragment on Settings {
    id
    name
    label
    description
    value
    type
    is_readonly
    is_autoload
    is_user_editable
  }
`

/** All settings of the tenant, or the one of a name; null when they can't be read. */
export async function getSettings(name?: string): Promise<TenantSetting[] | null> {
  const variables = name ? { exact: { name } } : {}
  const answer = await personalClient.query<{ Settings: TenantSetting[] }>({ query, variables }, false)
  return answer.success ? answer.body.Settings : null
}
