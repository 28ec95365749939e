import { inThisSession } from '#/state/session'
import { authorisationError } from '../authorisationError'
import { SilentServer } from '../refusal'
import { guarded } from '../sessionParts'
import { fetchTenantDetails } from './tenantDetails'
import { readTenantUsers, type TenantUser } from './tenantUsers'
import type { AuthenticationData } from '../vaults/AuthenticationVault'
import { AuthorisationVault, type TenantAuthorisationData } from '../vaults/AuthorisationVault'

/** Finds out where the user may work and picks the tenant to work in; fails with an authorisation error. */
export async function resolveTenantAuthorisation(data: AuthenticationData): Promise<TenantAuthorisationData> {
  const here = inThisSession()
  const users = await here(requireTenantUsers(data))
  const { records, isComplete } = await here(discoverTenants(data, users))
  await here(guarded('store the tenants', () => AuthorisationVault.storeTenantAuthorisationData(records)))
  const chosen = chooseTenantUser(users, isComplete)
  const record = AuthorisationVault.getAuthorisationData(chosen.tenantId)
  if (!record) throw authorisationError('internalServerError')
  checkTenantActive(record)
  return record
}

function checkTenantActive({ isTenantActive, tenantName }: TenantAuthorisationData): void {
  if (!isTenantActive) throw authorisationError('tenantInactive', { tenantName })
}

async function requireTenantUsers({ accessToken }: AuthenticationData): Promise<TenantUser[]> {
  if (!accessToken) {
    console.error('FA access token missing during tenant user validation')
    throw authorisationError('internalServerError')
  }
  const users = readTenantUsers(accessToken)
  if (users.length) return users
  console.error('FA Token missing tenant user data')
  return refuseEveryTenant()
}

async function refuseEveryTenant(): Promise<never> {
  await AuthorisationVault.storeTenantAuthorisationData([])
  throw authorisationError('userHasNoAccessToAnyTenant')
}

/** Asks every region of the users at once. */
function fetchAllTenantDetails({ accessToken }: AuthenticationData, users: TenantUser[]) {
  const regions = [...new Set(users.map(({ region }) => region))]
  return Promise.all(
    regions.map(async (region) => ({ region, ...(await fetchTenantDetails(accessToken, region)) })),
  )
}

/** The same, and fails when no region can tell. */
async function requireTenantDetails(data: AuthenticationData, users: TenantUser[]) {
  const answers = await fetchAllTenantDetails(data, users)
  if (answers.some(({ details }) => details)) return answers
  const hasAnswered = answers.some((answer) => 'hasAnswered' in answer && answer.hasAnswered)
  throw authorisationError('internalServerError', {}, hasAnswered ? Error : SilentServer)
}

/** What is stored of a region that doesn't answer stays as it is. */
async function discoverTenants(
  data: AuthenticationData,
  users: TenantUser[],
): Promise<{ records: TenantAuthorisationData[]; isComplete: boolean }> {
  const answers = await requireTenantDetails(data, users)
  const stored = AuthorisationVault.getAllAuthorisationData()
  const records = answers.flatMap(({ region, details }) => {
    const ofRegion = users.filter((user) => user.region === region)
    return details
      ? joinTenantAuthorisationData(ofRegion, details)
      : stored.filter(({ tenantId }) => ofRegion.some((user) => user.tenantId === String(tenantId)))
  })
  const isComplete = answers.every(({ details }) => details)
  if (records.length || !isComplete) return { records, isComplete }
  console.error('No tenant details found for FA user')
  return refuseEveryTenant()
}

/** Only a tenant that both the sign-in and the dashboard service know can be worked in. */
export function joinTenantAuthorisationData(
  users: TenantUser[],
  details: Omit<TenantAuthorisationData, 'region' | 'userId'>[],
): TenantAuthorisationData[] {
  return users.flatMap(({ tenantId, region = 'aus', userId }) => {
    const found = details.find((each) => each.tenantId === tenantId)
    return found ? [{ ...found, region, userId }] : []
  })
}

function chooseTenantUser(users: TenantUser[], isComplete: boolean): TenantUser {
  const [only, ...others] = users
  if (only && !others.length) return only
  const tenantId = AuthorisationVault.getCurrentTenantId()
  if (!tenantId) throw authorisationError('tenantToAuthoriseCannotBeDetermined')
  const record = AuthorisationVault.getAuthorisationData(tenantId)
  if (!record) {
    if (!isComplete) throw authorisationError('internalServerError')
    console.error('Tenant details missing for active tenant')
    throw authorisationError('userHasNoAccess', { tenantName: tenantId })
  }
  const user = users.find((each) => each.tenantId === String(record.tenantId))
  if (user) return user
  console.error('FA Token missing tenant user data for selected tenant')
  throw authorisationError('userHasNoAccess', { tenantName: record.tenantName })
}
