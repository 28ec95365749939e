import { runInAction } from 'mobx'
import { setFlagTargetingProperties } from '#/state/flags/featureFlags'
import { AppStore, takeUp } from '#/state/stores/AppStore'
import type { SessionUser } from '#/state/stores/SessionUser'
import type { PlatformSettings } from '#/state/settings/platformSettings'
import { endsSoon } from '#/util/endsSoon'
import { inThisSession, SessionOver } from '#/data/clients/sessionToken'
import { OfflineStore } from '#/offline/OfflineStore'
import { storageService } from '#/offline/storageService'
import { authorisationError } from './authorisationError'
import { startSessionParts } from './sessionParts'
import { refreshSettingsBundle } from './settingsBundle'
import { claimDevice } from './tearDown'

export interface NewSession {
  tenantId: string
  /** The user's database id in the tenant. */
  userId: number | string
  region: string
  tenantAddedAt?: string | number | null
  /** The user as the server knows them now; not asked without a connection. */
  loadUser(): Promise<SessionUser>
}

/** Everything that follows a sign-in, on each login path; the service token is installed before. */
export async function startSession(session: NewSession): Promise<void> {
  const { tenantId, userId, region, tenantAddedAt } = session
  const stillHere = inThisSession()
  await claimDevice(tenantId, userId)
  await storageService.initialise()
  await restoreStoredSession()
  if (!OfflineStore.isOffline) {
    const news = loadServerSession(session)
    await (AppStore.user ? endsSoon(news) : news)
  }
  if (!AppStore.user) throw authorisationError('internalServerError')
  // The first screen is chosen by the tenant's flags.
  await setFlagTargetingProperties({
    tenantId,
    region,
    tenantAddedDate: Number(tenantAddedAt ?? 0),
    username: AppStore.user?.username ?? '',
  })
  stillHere()
  // From here on unsent work may go out.
  runInAction(() => {
    AppStore.sessionReady = true
  })
  startSessionParts()
}

/** The user, settings and words of the last session on this device. */
export async function restoreStoredSession(): Promise<void> {
  const stillHere = inThisSession()
  const [user, settings, terms] = await Promise.all([
    storageService.getItem('user'),
    storageService.getItem('settings', {}),
    storageService.getItem('language_bundle', {}),
  ])
  stillHere()
  takeUp(() => {
    AppStore.user = (user ?? undefined) as SessionUser | undefined
    AppStore.platformSettings = settings as PlatformSettings
    AppStore.languageBundle = terms
  })
}

async function loadServerSession({ loadUser }: NewSession): Promise<void> {
  const stillHere = inThisSession()
  try {
    const user = await loadUser()
    stillHere()
    AppStore.user = user
    await refreshSettingsBundle()
  } catch (error) {
    if (error instanceof SessionOver) return
    console.error('Error initialising new user data from server. Falling back to localDB data:', error)
  }
}
