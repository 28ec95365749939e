import { environmentConfig, type Region } from '#/data/endpoints/endpoints'
import { askServer } from '#/device/askServer'
import { inThisSession, SessionOver } from '#/state/session'

/** A tenant as the dashboard service describes it. */
export interface TenantDetails {
  tenantId: string
  tenantName: string
  isTenantActive: boolean
  tenantAddedAt: number
  mfaRequired: boolean
  /** A login type's code; none when any will do. */
  authTypeEnforced: string | null
}

export interface TenantAnswer {
  id: number | string
  name: string
  is_active: boolean
  added_at: number
  mobile_mfa_required: boolean
  mobile_auth_type_enforced: string | null
}

export class AnsweredError extends Error {
  constructor(
    message: string,
    readonly status: number,
  ) {
    super(message)
  }
}

const TIME_LIMIT = 10_000

/**
 * Asks the tenant endpoints with the identity server's access token. Fails with the answer's own words, and with
 * `SessionOver` when the user has left meanwhile: a late token would put them, or their tenant, back.
 */
export async function askTenantEndpoint<Body>(
  region: string,
  path: string,
  accessToken: string,
  headers: Record<string, string> = {},
  wordless = 'Internal server error',
): Promise<Body> {
  const here = inThisSession()
  const response = await here(
    askServer(environmentConfig.getDashboardEndpoint(region) + path, {
      headers: { ...headers, Authorization: `Bearer ${accessToken}` },
      signal: AbortSignal.timeout(TIME_LIMIT),
    }),
  )
  const body = await here(
    response.json().catch((error: unknown) => {
      if (response.ok) throw error
    }),
  )
  if (response.ok) return body
  throw new AnsweredError(body?.message || wordless, response.status)
}

export function toTenantDetails(answer: TenantAnswer): TenantDetails {
  return {
    tenantId: String(answer.id),
    tenantName: answer.name,
    isTenantActive: answer.is_active,
    tenantAddedAt: answer.added_at,
    mfaRequired: answer.mobile_mfa_required,
    authTypeEnforced: answer.mobile_auth_type_enforced,
  }
}

/** What went wrong is not the same as having no tenant in the region. */
export async function fetchTenantDetails(
  accessToken: string,
  region: Region | undefined,
): Promise<{ details: TenantDetails[] } | { details?: undefined; hasAnswered: boolean }> {
  try {
    const answers = await askTenantEndpoint<TenantAnswer[]>(region ?? 'aus', '/auth/tenants', accessToken)
    return { details: answers.map(toTenantDetails) }
  } catch (error) {
    if (error instanceof SessionOver) throw error
    console.error(
      `Failed to get Tenant details for region ${region} with error: ${(error as Error).message}.`,
    )
    return { hasAnswered: error instanceof AnsweredError }
  }
}
