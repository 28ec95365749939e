import { getPackageVersion } from '#/util/packageVersion'
import { hasDatabase } from '#/device/database'
import { preferences } from '#/device/preferences'
import { host } from './host'
import { migrateToCurrent } from './migrations'
import { moveSecretsToVault } from './migrations/secrets'
import { isVersion } from './migrations/versions'
import { whatsNewSince } from './migrations/whatsNew'
import { progressStores } from './progressStores'
import { SqliteDatabase } from './SqliteDatabase'
import { offlineDataPrefix, storageService } from './storageService'
import { unsentWorkKeys } from './unsentWork'

/** Survives a migration that failed: who signs in here, and whatever the server does not have yet. */
const keptAfterFailure = ['rememberme', 'username', 'region', 'client_id', ...unsentWorkKeys]

const FRESH_INSTALL = '0.0.0'

/** Brings stored data up to this version of the app, then loads the drafts. */
export async function startStorage(): Promise<void> {
  await migrate()
  const database = hasDatabase() ? new SqliteDatabase() : undefined
  const owner = await storageService.getItem<string>('session_owner')
  await Promise.all(progressStores.map((store) => store.initialise(database, owner ?? undefined)))
}

export async function migrate(): Promise<void> {
  // What can't be taken over now is still there at the next start.
  for (const takeOver of [preferences.takeOverOld, moveSecretsToVault])
    await takeOver().catch((error: unknown) =>
      host.logError(new Error('Unable to take over values of an earlier version'), { error }),
    )
  const known = String(await storageService.getItem('local_db_version'))
  const stored = isVersion(known) ? known : FRESH_INSTALL
  const current = getPackageVersion()
  if (stored === current) return
  if (stored !== FRESH_INSTALL) {
    try {
      await migrateToCurrent(stored)
    } catch (error) {
      host.logError(new Error('Unable to migrate the stored data'), { error, stored, current })
      await storageService.clearAllExcept(keptAfterFailure, [offlineDataPrefix])
    }
  }
  await storageService.setItem('local_db_version', current)
  const news = stored === FRESH_INSTALL ? [] : whatsNewSince(stored)
  if (news.length > 0) host.showWhatsNew(news)
}
