/*
 * Reads what concerns people: the user's profile, contacts, crew, competencies, inductions and
 * leave. Most reads are declarations for `listRead` or `recordRead`; the profile goes straight to
 * `FetchFirst`, since it is asked for without an id. The lists of held competencies and inductions
 * share `sortCompetencies`. A crew member's list and the user's own lie in the same store, where
 * the `userId` among the parameters keeps their pages apart.
 */
import type { EntityId } from '../stores/entityTypes'
import { PagedStore } from '../stores/PagedStore'
import {
  ascending,
  descending,
  given,
  pageOf,
  searchIn,
  type SearchParams,
} from '../fetching/ListQueryParams'
import { FetchFirst, readRecordAnew } from '../fetching/recordFetches'
import {
  contactFragment,
  leaveRequestFragment,
  leaveTypeFragment,
  missingCompetencyFragment,
  missingInductionFragment,
  profileFragment,
  teamUserComptencyFragment,
  teamUserInductionFragment,
  userCompetencyFragment,
  userFragment,
  userInductionFragment,
  type UserCompetency,
  type UserInduction,
} from '../records'
import { listRead, recordRead } from './read'

/**
 * Shared by the ordinary read and by `anew`, so that both ask for the same fields and their
 * answers can be compared.
 */
const profile = { alias: 'Profile', fragment: profileFragment }

/** The user's own record: asked for once, until the cache is flushed. Whoever compares before they write takes it `anew`. */
export const getProfile = Object.assign(
  ({ isQuiet = false, isNewest = false } = {}) => FetchFirst({ ...profile, isQuiet, isNewest }, 'profile'),
  { anew: () => readRecordAnew<'profile'>(profile) },
)

/**
 * The fields that a contact search looks through. One added here must also be known to
 * `Contact_Fuzzy`, or the query names a field that its type lacks.
 */
const contactFields = [
  'first_name',
  'last_name',
  'email',
  'job_title',
  'office_phone',
  'company',
  'mobile',
  'suburb',
  'address',
  'state',
]

export const getContactList = listRead({
  operation: 'getContactList',
  field: 'Contacts',
  declares: { options: 'Contact_Options', fuzzy: 'Contact_Fuzzy' },
  selects: contactFragment,
  store: 'contacts',
  variables: (params: SearchParams) => searchIn(contactFields, params, ascending('first_name')),
})

export const getTeamList = listRead({
  operation: 'getTeamList',
  field: 'Crew',
  alias: 'Team',
  declares: { fuzzy: 'Crew_Fuzzy', options: 'User_Options' },
  selects: userFragment,
  store: 'users',
  // `query` is taken out first, so that only the paging parameters reach `pageOf`. What `pageOf`
  // returns is spread last and wins over `extra: true`.
  variables: ({ query, ...params }: SearchParams) => ({
    fuzzy: given({ full_name: query }),
    options: { order_by: ascending('first_name'), extra: true, ...pageOf(params) },
  }),
})

/** Everybody who works on sites, whoever leads them. */
export const getuserList = listRead({
  operation: 'getuserList',
  field: 'Users',
  declares: { options: 'User_Options', fuzzy: 'User_Fuzzy', exact: 'User_Exact' },
  selects: userFragment,
  store: 'users',
  // `getTeamList` keeps its pages in the `users` store too, and `{ query: 'a' }` would be the same
  // key for both lists. `everybody` tells them apart; it is part of the key only and isn't sent.
  key: (params) => ({ ...params, everybody: true }),
  variables: ({ query }: { query: string }) => ({
    exact: { type: 'groundtally' },
    fuzzy: given({ full_name: query }),
    options: { order_by: ascending('first_name') },
  }),
})

interface MissingParams {
  name?: string
  page?: number
  limit?: number
  extra?: boolean
}

/**
 * For both lists of what is missing. `extra` is taken out and put after `pageOf`, so the caller's
 * value decides, and false when there is none.
 */
const missingVariables = ({ name, extra = false, ...params }: MissingParams) => ({
  fuzzy: given({ name }),
  options: { order_by: ascending('name'), ...pageOf(params), extra },
})

/** The kinds of competency that the user does not have yet. */
export const getMissingCompetencyList = listRead({
  operation: 'getMissingCompetencyList',
  field: 'MissingCompetencies',
  declares: { options: 'Competency_Options', fuzzy: 'MissingCompetency_Fuzzy' },
  selects: missingCompetencyFragment,
  store: 'missingCompetencies',
  variables: missingVariables,
})

export const getMissingInductionList = listRead({
  operation: 'getMissingInductionList',
  field: 'MissingInductions',
  declares: { options: 'Induction_Options', fuzzy: 'MissingInduction_Fuzzy' },
  selects: missingInductionFragment,
  store: 'missingInductions',
  variables: missingVariables,
})

/**
 * What needs attention first, then what is in order and can expire, then the rest; each in the order it came in. What
 * can't expire is in order, whatever the server says.
 */
export function sortCompetencies<Row extends UserCompetency | UserInduction>(records: readonly Row[]): Row[] {
  // Only an explicit false rules out expiry: a record without a type, or whose type leaves the
  // flag unset, counts as one that can expire.
  const expires = ({ type }: Row) => type?.expiry_required !== false
  // An expired record ranks 0, one in order that can expire 1, and one in order that can't 2, so
  // records ranked 2, 1, 0 come out the other way round.
  const rank = (record: Row) => (record.status !== 'ok' ? 0 : expires(record) ? 1 : 2)
  // The status is put right before the sort because `rank` reads it: an 'expired' record that
  // can't expire becomes 'ok' and moves from rank 0 to 2. Changed records are copies and `map`
  // makes a new array, so the caller's stay as they were. The sort is stable, which keeps the
  // order by `expiry_time` within a rank.
  return records
    .map((record) => (expires(record) ? record : { ...record, status: 'ok' }))
    .sort((one, other) => rank(one) - rank(other))
}

/** Somebody of the crew. */
export const getTeamWorker = recordRead({
  alias: 'Users',
  fragment: userFragment,
  store: 'users',
})

export interface HeldByParams {
  userId?: EntityId | null
  name?: string
}

const teamCompetencies = listRead({
  operation: 'getTeamCompetencyList',
  field: 'TeamCompetencies',
  declares: {
    options: 'UserCompetency_Options',
    exact: 'TeamCompetency_Exact',
    fuzzy: 'TeamCompetency_Fuzzy',
  },
  selects: teamUserComptencyFragment,
  store: 'userCompetencies',
  // `limit` is the one that the store itself holds for this kind, and no page is named. `user_id`
  // bypasses `given`, so the wrapper below checks it first.
  variables: ({ userId, name }: HeldByParams) => ({
    exact: { user_id: userId },
    options: { order_by: ascending('expiry_time'), limit: PagedStore.userCompetencies.limit },
    fuzzy: given({ competency_name: name }),
  }),
  transform: sortCompetencies,
})

/**
 * Without a user nothing is asked and the answer is null, so a screen may call this before it
 * knows whose competencies it shows.
 */
export const getTeamCompetencyList: typeof teamCompetencies = async (params) =>
  params?.userId ? teamCompetencies(params) : null

export const getTeamInductionList = listRead({
  operation: 'getTeamInductionList',
  field: 'TeamInductions',
  declares: { options: 'UserInduction_Options', exact: 'TeamInduction_Exact', fuzzy: 'TeamInduction_Fuzzy' },
  selects: teamUserInductionFragment,
  store: 'userInductions',
  // Like the competencies, but the name is looked for in `induction_name` and the limit is that of
  // `userInductions`.
  variables: ({ userId, name }: HeldByParams) => ({
    exact: { user_id: userId },
    options: { order_by: ascending('expiry_time'), limit: PagedStore.userInductions.limit },
    fuzzy: given({ induction_name: name }),
  }),
  transform: sortCompetencies,
})

interface HeldParams {
  name?: string
}

/** What the signed-in user holds themselves. */
export const getMyCompetencyList = listRead({
  operation: 'getMyCompetencyList',
  field: 'MyCompetencies',
  declares: { options: 'UserCompetency_Options', fuzzy: 'MyCompetency_Fuzzy' },
  selects: teamUserComptencyFragment,
  store: 'userCompetencies',
  // No user is named in the conditions: the field `MyCompetencies` alone settles whose they are.
  variables: ({ name }: HeldParams) => ({
    options: { order_by: ascending('expiry_time'), limit: PagedStore.userCompetencies.limit },
    fuzzy: given({ competency_name: name }),
  }),
  transform: sortCompetencies,
})

export const getMyInductionList = listRead({
  operation: 'getMyInductionList',
  field: 'MyInductions',
  declares: { options: 'UserInduction_Options', fuzzy: 'MyInduction_Fuzzy' },
  selects: teamUserInductionFragment,
  store: 'userInductions',
  variables: ({ name }: HeldParams) => ({
    options: { order_by: ascending('expiry_time'), limit: PagedStore.userInductions.limit },
    fuzzy: given({ induction_name: name }),
  }),
  transform: sortCompetencies,
})

/**
 * One competency is read with `userCompetencyFragment`, the lists with
 * `teamUserComptencyFragment`, so don't count on a row of a list having all the fields of the
 * single record.
 */
export const getMyCompetency = recordRead({
  alias: 'MyCompetencies',
  fragment: userCompetencyFragment,
  store: 'userCompetencies',
})

export const getMyInduction = recordRead({
  alias: 'MyInductions',
  fragment: userInductionFragment,
  store: 'userInductions',
})

/** Of the older screens: the dashboard API has the newer ones. */
export const getLeaveRequestList = listRead({
  operation: 'getLeaveRequestList',
  field: 'LeaveRequests',
  declares: { options: 'LeaveRequest_Options' },
  selects: leaveRequestFragment,
  store: 'leaveRequests',
  // The latest start comes first.
  variables: () => ({ options: { order_by: descending('start_datetime') } }),
})

export const getLeaveTypeList = listRead({
  operation: 'getLeaveTypeList',
  field: 'LeaveTypes',
  declares: { options: 'LeaveType_Options', fuzzy: 'LeaveType_Fuzzy' },
  selects: leaveTypeFragment,
  store: 'leaveTypes',
  // The name is looked for in `label`, which also gives the order.
  variables: ({ name }: { name?: string }) => ({
    fuzzy: given({ label: name }),
    options: { order_by: ascending('label') },
  }),
})
