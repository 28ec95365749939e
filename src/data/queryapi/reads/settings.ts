import { given } from '../fetching/ListQueryParams'
import { settingFragment } from '../records/things'
import { listRead } from './read'

/** All settings of the tenant, or the one of a name. */
export const getSettings = listRead({
  operation: 'getSettings',
  field: 'Settings',
  declares: { exact: 'Settings_Exact', fuzzy: 'Settings_Fuzzy' },
  selects: settingFragment,
  isQuiet: true,
  store: 'settings',
  variables: ({ name }: { name?: string }) => ({ exact: given({ name }) }),
})
