import { randomBytes } from 'node:crypto'
import { jwtVerify, SignJWT } from 'jose'
import { Refusal, type Call, type Region } from './http'
import type { People, Tenant, TenantUser } from './people'

/** Who asks, as the service token proves it. */
export interface Caller {
  region: Region
  tenantId: string
  userId: number
  tenant: Tenant
  user: TenantUser
}

/** The bearer tokens of the command, query and dashboard services. Each region takes only its own. */
export class ServiceTokens {
  private readonly keys: Record<Region, Uint8Array> = { aus: randomBytes(32), us: randomBytes(32) }

  /** A reset brings new people, not new keys: whoever is signed in stays so. */
  constructor(
    private readonly people: () => People,
    private readonly clock: () => number,
  ) {}

  issue(user: TenantUser, lifetimeSeconds: number): Promise<string> {
    const { region } = this.people().tenant(user.tenantId)!
    const now = Math.floor(this.clock() / 1000)
    return new SignJWT({
      tenant_id: user.tenantId,
      user_id: user.userId,
      email: user.email,
      modules: user.modules,
      tags: { asset: [], document: [], team: [], user: [] },
    })
      .setProtectedHeader({ alg: 'HS256', typ: 'JWT' })
      .setIssuedAt(now)
      .setExpirationTime(now + lifetimeSeconds)
      .sign(this.keys[region])
  }

  /** The caller of a token text; refuses with 401 what is no valid token of this region, with 403 whom it no longer lets in. */
  async check(token: string, region: Region, clockTolerance = 0): Promise<Caller> {
    const options = { algorithms: ['HS256'], clockTolerance }
    const { payload } = await jwtVerify(token, this.keys[region], options).catch(() => {
      throw new Refusal(401, 'Unauthorised')
    })
    const tenant = this.people().tenant(String(payload.tenant_id), region)
    const user = tenant && this.people().user(tenant.id, Number(payload.user_id))
    if (!tenant?.isActive || !user?.isActive) throw new Refusal(403, 'The user has no access to this tenant')
    return { region, tenantId: tenant.id, userId: user.userId, tenant, user }
  }

  async authenticate({ headers, region }: Pick<Call, 'headers' | 'region'>): Promise<Caller> {
    return this.check(bearerToken(headers), region)
  }
}

export function bearerToken(headers: Call['headers']): string {
  const token = /^Bearer (\S+)$/.exec(headers.authorization ?? '')?.[1]
  if (!token) throw new Refusal(401, 'Unauthorised')
  return token
}
