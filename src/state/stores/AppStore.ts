import type { ApolloClient } from '@apollo/client'
import { makeAutoObservable, observableRef, observableShallow, runInAction } from 'mobx'
import { isNative, type PlatformName } from '#/device/platform'
import type { DeviceOS } from '#/device/info'
import { setTenantTerms, type TermTable } from '#/foundation/texts/translator'
import type { StorageKey } from '#/offline/storageKeys'
import { storageService } from '#/offline/storageService'
import { defaultPlatformSettings, type PlatformSettings } from '../settings/platformSettings'
import { readJwtPayload } from '#/util/jwt'
import { ErrorLogger, type ErrorContext } from './errorLogger'
import { LocationService } from './LocationService'
import type { SessionUser } from './SessionUser'

const tagKinds = ['asset', 'document', 'team', 'user'] as const
type TagKind = (typeof tagKinds)[number]

type Id = number | string

export interface ServiceTokenPayload {
  modules?: Id[]
  tags?: Partial<Record<TagKind, Id[]>>
  /** Seconds, or milliseconds when it has as many digits as the current time. */
  exp: number
  user_id: Id
  email?: string
}

export interface DeviceInfo {
  /** Completes once, when start-up has prepared device facts, storage and network. */
  ready: Promise<void>
  readyResolve: () => void
  deviceId?: string
  platform: PlatformName
  isWebClient: boolean
  gt1Version: string
  deviceOS?: DeviceOS
  browserVersion?: string
}

/** An access token of an outside service, with whatever that service sends beside it. */
export type IntegrationToken = Readonly<Record<string, unknown>>

function makeDeviceInfo(): DeviceInfo {
  let readyResolve = () => {}
  const ready = new Promise<void>((resolve) => {
    readyResolve = resolve
  })
  return { ready, readyResolve, platform: 'Web', isWebClient: !isNative(), gt1Version: '3.11.0' }
}

const toTexts = (ids: readonly Id[] | undefined) => new Set(ids?.map(String))

const toTagSets = (tags: ServiceTokenPayload['tags']) =>
  Object.fromEntries(tagKinds.map((kind) => [kind, toTexts(tags?.[kind])])) as Record<TagKind, Set<string>>

let isTakingUp = false

/** Runs while the store is given what the device holds already, which needs no writing. */
export function takeUp(give: () => void): void {
  isTakingUp = true
  try {
    runInAction(give)
  } finally {
    isTakingUp = false
  }
}

/** Nobody waits for these writes: the session goes on without them until the next start. */
function keep(key: StorageKey, value: unknown): void {
  if (isTakingUp) return
  storageService
    .setItem(key, value)
    .catch((error: unknown) => console.error(`[GT]: Unable to keep ${key}:`, error))
}

/** Who is signed in where, with what rights, settings and words; part of it is kept for the next start. */
export class AppStoreClass {
  region = 'none'
  readonly device = makeDeviceInfo()
  userAccessRoles = toTexts([])
  userAccessTags = toTagSets(undefined)
  token: ServiceTokenPayload | undefined = undefined
  tokenRefreshPromise: Promise<unknown> | undefined = undefined
  systemMessages: string[] = []
  integrationTokens: Record<string, IntegrationToken | undefined> = {}
  graphClient: ApolloClient | undefined = undefined
  /** Raised by each `logoutClear`: what was begun under an earlier number belongs to someone else. */
  session = 0
  /** True while token, region and storage of a tenant session stand; only then may unsent work be sent. */
  sessionReady = false

  private tokenText: string | undefined = undefined
  private settings: PlatformSettings = { ...defaultPlatformSettings }
  private terms: TermTable = {}
  private sessionUser: SessionUser | undefined = undefined
  private errorLogger: ErrorLogger | undefined = undefined
  private readonly locationService: LocationService

  constructor() {
    makeAutoObservable<this, 'errorLogger' | 'locationService' | 'sessionUser' | 'settings' | 'terms'>(
      this,
      {
        device: false,
        graphClient: false,
        tokenRefreshPromise: observableRef,
        integrationTokens: observableShallow,
        settings: observableRef,
        terms: observableRef,
        sessionUser: observableRef,
        errorLogger: false,
        locationService: false,
      },
      { autoBind: true },
    )
    this.locationService = new LocationService(this)
  }

  async setRegion(region: string): Promise<void> {
    this.region = region
    await storageService.setItem('region', region)
  }

  get rawToken(): string | undefined {
    return this.tokenText
  }

  /** Takes the token as text, also when it comes as a quoted JSON text; throws when it is no token. */
  set rawToken(given: string) {
    const text: string = given.startsWith('"') ? JSON.parse(given) : given
    if (text === this.tokenText) return
    const payload = readJwtPayload<ServiceTokenPayload>(text)
    this.tokenText = text
    this.token = payload
    this.userAccessRoles = toTexts(payload.modules)
    this.userAccessTags = toTagSets(payload.tags)
    keep('jwt', text)
    keep('jwt_exp', payload.exp)
    keep('user_access', [...this.userAccessRoles])
    this.errorLogger = new ErrorLogger(this.device)
  }

  get user(): SessionUser | undefined {
    return this.sessionUser
  }

  set user(user: SessionUser | undefined) {
    this.sessionUser = user
    if (user) keep('user', user)
  }

  get isLoggedIn(): boolean {
    return !!this.token && !!this.user
  }

  /** The tenant's settings over the defaults. */
  get platformSettings(): PlatformSettings {
    return this.settings
  }

  set platformSettings(received: PlatformSettings) {
    this.settings = { ...defaultPlatformSettings, ...received }
    keep('settings', received)
  }

  settingIsTrue(name: string): boolean {
    return String(this.settings[name]) === '1'
  }

  /** The complete term table in force. */
  get languageBundle(): TermTable {
    return this.terms
  }

  /** Takes the tenant's own table as the server sent it; that one is kept, since building on the result changes it. */
  set languageBundle(received: TermTable) {
    this.terms = setTenantTerms(received)
    keep('language_bundle', received)
  }

  setIntegrationToken(name: string, token: IntegrationToken): void {
    this.integrationTokens[name] = token
  }

  /** Forgets the session; storage is cleared by whoever ends it. */
  logoutClear(): void {
    this.session += 1
    this.sessionReady = false
    this.tokenText = undefined
    this.token = undefined
    this.sessionUser = undefined
    this.userAccessRoles = toTexts([])
    this.userAccessTags = toTagSets(undefined)
    this.settings = { ...defaultPlatformSettings }
    this.systemMessages = []
    this.integrationTokens = {}
    this.terms = {}
    setTenantTerms({})
  }

  getLocationService(): LocationService {
    return this.locationService
  }

  /** Drops the error silently before the first token. */
  logError(error: Error, context: ErrorContext): void {
    this.errorLogger?.logError(error, context)
  }
}

export const AppStore = new AppStoreClass()
