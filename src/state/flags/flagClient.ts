import { action, makeObservable, observableStruct } from 'mobx'
import { askServer } from '#/device/askServer'
import { onForeground } from '#/device/lifecycle'
import { connectionType, onConnectionChange } from '#/device/network'
import { untilAnswered } from '#/offline/nextChance'
import { NoAnswer } from '#/offline/queue/outcome'
import { storageService } from '#/offline/storageService'
import { endsSoon } from '#/util/endsSoon'
import { onSessionEnd } from '#/util/sessionEnd'
import { settings } from '#/util/settings'

/** What the flag service matches its rules against. */
export interface FlagTargeting {
  tenantId: string
  userType: string
  username: string
  platform: string
  region: string
  /** Epoch seconds. */
  tenantAddedDate: number
}

export type FlagValues = Readonly<Record<string, boolean>>

const storageKey = 'flags.lastValues'
/** How many tenants' answers stay on the device. */
const keptAnswers = 20
/** Milliseconds that anybody waits for an answer: with the last values at hand, and without any. */
const patience = { known: 1000, unknown: 5000 }
const TIME_LIMIT = 30_000

function flagAddress(targeting: Partial<FlagTargeting>, version: string): string {
  const url = new URL(settings.VITE_FLAGS_URL || `${location.origin}/flags`)
  if (settings.VITE_FLAGS_KEY) url.searchParams.set('key', settings.VITE_FLAGS_KEY)
  for (const [name, value] of Object.entries({ ...targeting, version })) {
    url.searchParams.set(name, String(value))
  }
  return url.href
}

function readValues(answer: unknown): FlagValues {
  const flags = (answer as { flags?: unknown } | null)?.flags
  if (typeof flags !== 'object' || flags === null) throw new Error('No flags in the answer')
  return Object.fromEntries(Object.entries(flags).filter(([, value]) => typeof value === 'boolean'))
}

/** The tenant of whoever is not signed in yet. */
const EVERYONE = ''

/**
 * Asks the flag service and keeps its last answer for each tenant on the device, so that a worker without a connection
 * finds the app as it was.
 */
export class FlagClient {
  private values: FlagValues = {}
  private targeting: Partial<FlagTargeting> = {}
  private answers = new Map<string, FlagValues>()
  private version = ''
  private started: Promise<void> | undefined = undefined
  private isSilent = false
  private answeredAsker: string | undefined = undefined

  constructor() {
    makeObservable<this, 'take' | 'values'>(this, { values: observableStruct, take: action })
    onSessionEnd(() => {
      const { username: _, tenantAddedDate: __, ...others } = this.targeting
      this.targeting = others
    })
  }

  value(name: string): boolean | undefined {
    return this.values[name]
  }

  /** Brings back the last answers; the service is asked as soon as it can be told who asks. */
  start(version: string): Promise<void> {
    this.version = version
    if (!this.started) {
      this.started = this.readKeptAnswers()
      onForeground(() => void this.askAgain())
      onConnectionChange(() => void this.askAgain())
    }
    return this.started
  }

  /** Adds to what is known of the asker; completes with the answer, or without it when that is long in coming. */
  async target(properties: Partial<FlagTargeting>): Promise<void> {
    const given = Object.entries(properties).filter(([, value]) =>
      ['string', 'number'].includes(typeof value),
    )
    this.targeting = { ...this.targeting, ...Object.fromEntries(given) }
    if (!this.started) return
    await this.started
    if (this.asker === this.answeredAsker) return
    this.answeredAsker = undefined
    const kept = this.answers.get(this.tenant)
    // Never those of another tenant.
    this.take(kept ?? this.answers.get(EVERYONE) ?? {})
    if ((await connectionType()) === 'none') return
    const answered = this.askUntilAnswered()
    // Nobody waits twice for a service that is silent.
    if (this.isSilent) return
    this.isSilent = !(await endsSoon(answered, kept ? patience.known : patience.unknown))
  }

  private get tenant(): string {
    return this.targeting.tenantId ?? EVERYONE
  }

  /** Nobody's name and no name are the same asker. */
  private get asker(): string {
    const named = Object.entries(this.targeting).filter(([, value]) => value !== '')
    return JSON.stringify(named.sort())
  }

  private async askAgain(): Promise<void> {
    if ((await connectionType()) !== 'none') await this.askUntilAnswered()
  }

  /** Until then the last known values stand. */
  private readonly askUntilAnswered = untilAnswered(() => this.ask())

  private async ask(): Promise<void> {
    const { asker, tenant } = this
    const values = await this.fetchValues().catch((cause: unknown) => {
      throw new NoAnswer('The flag service gives no flags', { cause })
    })
    if (asker === this.asker) {
      this.take(values)
      this.answeredAsker = asker
    }
    await this.keep(tenant, values)
  }

  private async fetchValues(): Promise<FlagValues> {
    const address = flagAddress(this.targeting, this.version)
    const response = await askServer(address, { signal: AbortSignal.timeout(TIME_LIMIT) })
    this.isSilent = false
    if (!response.ok) throw new Error(`The flag service answered ${response.status}`)
    return readValues(await response.json())
  }

  private take(values: FlagValues): void {
    this.values = values
  }

  /** The newest answer stands last, and the oldest make room. */
  private async keep(tenant: string, values: FlagValues): Promise<void> {
    this.answers.delete(tenant)
    this.answers.set(tenant, values)
    await storageService
      .setItem(storageKey, [...this.answers].slice(-keptAnswers))
      .catch((error: unknown) => console.warn('[gt]: Unable to keep the feature flags:', error))
  }

  private async readKeptAnswers(): Promise<void> {
    try {
      this.answers = new Map(await storageService.getItem(storageKey, []))
    } catch (error) {
      console.warn('[gt]: Unable to read the last feature flags:', error)
    }
  }
}

export const flagClient = new FlagClient()
