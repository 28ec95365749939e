import { runInAction } from 'mobx'
import { setFlagTargetingProperties } from '#/state/flags/featureFlags'
import { inThisSession, whileSessionLasts } from '#/state/session'
import { AppStore, takeUp } from '#/state/stores/AppStore'
import type { SessionUser } from '#/state/stores/SessionUser'
import type { PlatformSettings } from '#/state/settings/platformSettings'
import { endsSoon } from '#/util/endsSoon'
import { OfflineStore } from '#/offline/OfflineStore'
import { storageService } from '#/offline/storageService'
import { sessionOwner } from '#/offline/sessionOwner'
import { authorisationError } from './authorisationError'
import { tellOtherTabs } from './otherTabs'
import { startSessionParts } from './sessionParts'
import { refreshSettingsBundle } from './settingsBundle'
import { claimDevice } from './tearDown'

interface NewSession {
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
  const here = inThisSession()
  await here(claimDevice(tenantId, userId))
  await here(storageService.initialise())
  await here(restoreStoredSession())
  if (!OfflineStore.isOffline) {
    const news = loadServerSession(session)
    await here<unknown>(AppStore.user ? endsSoon(news) : news)
  }
  if (!AppStore.user) throw authorisationError('internalServerError')
  // The first screen is chosen by the tenant's flags.
  await here(
    setFlagTargetingProperties({
      tenantId,
      region,
      tenantAddedDate: Number(tenantAddedAt ?? 0),
      username: AppStore.user?.username ?? '',
    }),
  )
  // From here on unsent work may go out.
  runInAction(() => {
    AppStore.sessionReady = true
  })
  startSessionParts()
  tellOtherTabs(sessionOwner(tenantId, userId))
}

/** The user, settings and words of the last session on this device. */
export async function restoreStoredSession(): Promise<void> {
  const here = inThisSession()
  const [user, settings, terms] = await here(
    Promise.all([
      storageService.getItem('user'),
      storageService.getItem('settings', {}),
      storageService.getItem('language_bundle', {}),
    ]),
  )
  takeUp(() => {
    AppStore.user = (user ?? undefined) as SessionUser | undefined
    AppStore.platformSettings = settings as PlatformSettings
    AppStore.languageBundle = terms
  })
}

const loadServerSession = ({ loadUser }: NewSession): Promise<void> =>
  whileSessionLasts(async (here) => {
    try {
      AppStore.user = await here(loadUser())
    } catch (error) {
      here()
      console.error('Error initialising new user data from server. Falling back to localDB data:', error)
    }
    if (AppStore.user) await here(refreshSettingsBundle())
  })
