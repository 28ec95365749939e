import { analyticsEndpoint } from './analyticsEndpoint'

export type EventProperties = Readonly<Record<string, unknown>>

export interface IdentityTraits extends EventProperties {
  clientId: string
  userId: number | string
  firstName: string
  lastName: string
}

/** The analytics object that the page may provide, or the endpoint that the settings name. */
export interface PageAnalytics {
  identify(id: string, traits: EventProperties, options?: EventProperties): void
  track(name: string, properties: EventProperties, options?: EventProperties): void
  page(name: string, properties: EventProperties, ...more: unknown[]): void
  reset(): void
}

type Messenger = (command: string, options: EventProperties) => void

interface Environment {
  environment: string
  origin: string
}

const onPage = () => globalThis as { analytics?: PageAnalytics; Intercom?: Messenger }

/** Tenants of automatic tests leave no trace. */
const testTenantPrefix = 'zz_e2e_'

/** Sends nothing before somebody is identified, and nothing at all where no analytics are set up. */
export class QuorvaneAnalytics {
  private superProperties: EventProperties | undefined
  identified = false

  constructor(
    private readonly environmentProps: Environment,
    private readonly intercomEvents?: readonly string[],
  ) {}

  identify(traits: IdentityTraits): void {
    const { clientId, userId, firstName, lastName } = traits
    this.superProperties = { ...this.environmentProps, clientId }
    if (clientId.startsWith(testTenantPrefix)) return
    this.tell((target) =>
      target.identify(
        `${clientId}${userId}`,
        { ...traits, name: `${firstName} ${lastName}`, ...this.environmentProps },
        onPage().Intercom && { integrations: { Intercom: { hideDefaultLauncher: false } } },
      ),
    )
    this.identified = true
  }

  track(name: string, properties?: EventProperties, options?: EventProperties): void {
    if (this.isOnlyShown(name, properties) || !this.identified) return
    const isKeptFromMessenger =
      onPage().Intercom && this.intercomEvents && !this.intercomEvents.includes(name)
    this.tell((target) =>
      target.track(
        name,
        { ...this.superProperties, ...properties },
        isKeptFromMessenger ? { ...options, integrations: { Intercom: false } } : options,
      ),
    )
  }

  page(name: string, properties?: EventProperties, ...more: unknown[]): void {
    if (this.isOnlyShown(name, properties) || !this.identified) return
    this.tell((target) => target.page(name, { ...this.superProperties, ...properties }, ...more))
  }

  reset(): void {
    this.superProperties = undefined
    this.identified = false
    this.tell((target) => target.reset())
    this.tell(() => onPage().Intercom?.('update', { hide_default_launcher: true }))
  }

  /** A script of somebody else's: when it fails, the app goes on. */
  private tell(what: (target: PageAnalytics) => void): void {
    const target = onPage().analytics ?? analyticsEndpoint
    try {
      if (target) what(target)
    } catch (error) {
      console.error('[GT]: The analytics have failed:', error)
    }
  }

  private isOnlyShown(name: string, properties: EventProperties | undefined): boolean {
    if (!['development', 'local'].includes(this.environmentProps.environment)) return false
    console.info('QuorvaneAnalytics', name, 'called with', properties)
    return true
  }
}
