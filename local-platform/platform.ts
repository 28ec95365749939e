import { ServiceTokens, type Caller } from './caller'
import { FailureSwitches, type Failure } from './failures'
import type { Call, Region } from './http'
import { RepeatedWrites } from './idempotency'
import { AccessTokens, type SignedIn } from './identity/accessTokens'
import { usualLifetimes } from './lifetimes'
import { People, type TenantUser } from './people'
import { RequestLog, type ArrivedRequest } from './requests'
import { ObjectStorage } from './storage'
import { createWorld, type World } from './world'

export interface Mail {
  to: string[]
  subject: string
  body: string
}

/** What is not at the platform's own origin. */
export interface OtherHosts {
  /** The page. */
  app?: string
  /** What signed addresses name. */
  files?: string
}

/**
 * What all services share, and what a test holds in its hands: `startPlatform` gives it, and "/control" offers the
 * same by HTTP. Services read its parts at each call, since a reset puts new ones in their place.
 */
export class Platform {
  people = new People()
  world: World = createWorld(this.people)
  /** E-mails that the platform would have sent. */
  outbox: Mail[] = []
  /** Notices that the older menu shows to everyone. */
  systemMessages: string[] = []
  passwordResets = new Map<string, { accountId: string; until: number }>()
  repeatedWrites = new RepeatedWrites()
  readonly failures = new FailureSwitches()
  readonly requests = new RequestLog()
  accessTokens!: AccessTokens
  /** The platform's time; a test may set a device's clock apart from it. */
  clock = () => Date.now()
  readonly tokens = new ServiceTokens(
    () => this.people,
    () => this.clock(),
  )

  lifetimes = usualLifetimes()
  /** Some servers don't know the header `Idempotency-Key`: they carry out what arrives, and refuse it to other hosts. */
  takesWriteKeys = true
  /** Some servers don't let pages of other hosts read the `Date` of their answers. */
  showsDate = true
  /** Some servers have null where there is nothing to list, and the older API texts for numbers. */
  isPlain = false
  readonly storage: ObjectStorage
  readonly appOrigin: string

  private constructor(
    /** Without a "/" at its end, e.g. http://127.0.0.1:4300 */
    readonly origin: string,
    { app = origin, files = origin }: OtherHosts,
  ) {
    this.appOrigin = app
    this.storage = new ObjectStorage(files, () => this.lifetimes)
  }

  static async make(origin: string, otherHosts: OtherHosts = {}): Promise<Platform> {
    const platform = new Platform(origin, otherHosts)
    platform.accessTokens = await AccessTokens.make(`${origin}/identity`, () => platform.people)
    return platform
  }

  /** The caller of a service; refuses with 401 without a valid token of the service's region. */
  authenticate(call: Pick<Call, 'headers' | 'region'>): Promise<Caller> {
    return this.tokens.authenticate(call)
  }

  issueToken(user: TenantUser): Promise<string> {
    return this.tokens.issue(user, this.lifetimes.serviceToken)
  }

  /** Who signed in at the identity server, for the services that take its tokens. */
  signedIn(call: Pick<Call, 'headers'>): Promise<SignedIn> {
    return this.accessTokens.authenticate(call)
  }

  /** A new day: people, work and switches as at the start. Whoever is signed in stays so. */
  reset() {
    this.people = new People()
    this.world = createWorld(this.people)
    this.outbox = []
    this.systemMessages = []
    this.passwordResets.clear()
    this.lifetimes = usualLifetimes()
    this.clock = () => Date.now()
    this.showsDate = true
    this.isPlain = false
    this.repeatedWrites = new RepeatedWrites()
    this.failures.beginDay()
    this.requests.arrived.length = 0
  }

  fail(failure: Failure) {
    this.failures.add(failure)
  }

  /** Ends all failures. */
  recover() {
    this.failures.clear()
  }

  setSetting(tenantId: string, name: string, value: string | number) {
    this.tenant(tenantId).settings[name] = String(value)
  }

  /** For one tenant, or for everyone. */
  setFlag(name: string, on: boolean, tenantId?: string) {
    for (const tenant of tenantId ? [this.tenant(tenantId)] : this.people.tenants) tenant.flags[name] = on
    if (!tenantId) this.people.flags[name] = on
  }

  /** Requests by operation name or a part of their path, the oldest first. */
  arrived(what?: string): ArrivedRequest[] {
    return this.requests.arrived.filter(
      ({ operations, path }) =>
        !what || operations.includes(what) || (what.includes('/') && path.includes(what)),
    )
  }

  /** A service token as a sign-in would give it, for tests of a single service. */
  tokenOf(tenantId: string, userId: number, lifetimeSeconds = this.lifetimes.serviceToken): Promise<string> {
    const user = this.people.user(tenantId, userId)
    if (!user) throw new Error(`No user ${userId} in ${tenantId}`)
    return this.tokens.issue(user, lifetimeSeconds)
  }

  serviceAddress(region: Region, service: 'login' | 'command' | 'query' | 'dashboard'): string {
    return `${this.origin}/services/${region}/${service}`
  }

  private tenant(id: string) {
    const tenant = this.people.tenant(id)
    if (!tenant) throw new Error(`No tenant ${id}`)
    return tenant
  }
}
