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
import { keysOf, leftBy } from './storageKeys'
import { storageService } from './storageService'

const FRESH_INSTALL = '0.0.0'

/** Brings stored data up to this version of the app, then loads the drafts. */
export async function startStorage(): Promise<void> {
  // A browser that runs short of room clears what nobody has asked it to keep.
  void navigator.storage?.persist?.().catch(() => false)
  await migrate()
  const database = hasDatabase() ? new SqliteDatabase() : undefined
  const owner = await storageService.getItem('session_owner')
  await Promise.all(progressStores.map((store) => store.initialise(database, owner ?? undefined)))
}

export async function migrate(): Promise<void> {
  // What can't be taken over now is still there at the next start.
  for (const takeOver of [preferences.takeOverOld, moveSecretsToVault])
    await takeOver().catch((error: unknown) =>
      host.logError(new Error('Unable to take over values of an earlier version'), { error }),
    )
  const known = await storageService.getItem('local_db_version', FRESH_INSTALL)
  const stored = isVersion(known) ? known : FRESH_INSTALL
  const current = getPackageVersion()
  if (stored === current) return
  if (stored !== FRESH_INSTALL) {
    try {
      await migrateToCurrent(stored)
    } catch (error) {
      host.logError(new Error('Unable to migrate the stored data'), { error, stored, current })
      await storageService.clearAllExcept(keysOf(...leftBy.failedUpdate))
    }
  }
  await storageService.setItem('local_db_version', current)
  const news = stored === FRESH_INSTALL ? [] : whatsNewSince(stored)
  if (news.length > 0) host.showWhatsNew(news)
}
