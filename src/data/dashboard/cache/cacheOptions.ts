import type { InMemoryCacheConfig, TypePolicies } from '@apollo/client'
import { cacheId } from '../cacheId'
import possibleTypes from '../generated/possibleTypes'
import { dayPolicies } from './dayPolicies'
import { queryPolicies } from './queryPolicies'
import { timesheetPolicies } from './timesheetPolicies'

/** A record that comes without its key is kept inside the one that names it. */
const keyedBy = (field: string): TypePolicies[string] => ({
  keyFields: ({ __typename, [field]: key }) =>
    key == null ? undefined : cacheId(String(__typename), String(key)),
})

/** Has no id; one question asks for more of it than another. */
const part: TypePolicies[string] = { merge: true }

/** How records are named, joined with new answers, and read. */
export const dashboardCacheOptions: InMemoryCacheConfig = {
  ...possibleTypes,
  typePolicies: {
    ...dayPolicies,
    ...timesheetPolicies,
    ...queryPolicies,
    Shift: { fields: { ...timesheetPolicies.Shift?.fields, ...queryPolicies.Shift?.fields } },
    Order: keyedBy('orderId'),
    WorkerRole: keyedBy('workerRoleId'),
    Asset: keyedBy('assetId'),
    DailyWorkerHours: keyedBy('date'),
    Place: part,
  },
}
