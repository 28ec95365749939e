import { isNative } from '#/device/platform'
import { preferences } from '#/device/preferences'
import { keysInVaults } from './storageKeys'
import { storageService } from './storageService'

/** An iPhone keeps the vaults of an app that is deleted: whoever installs it anew begins with nobody's secrets. */
export async function forgetFormerInstall(): Promise<void> {
  if (!isNative() || (await storageService.getItem('local_db_version'))) return
  // An early version may have run here.
  await preferences.takeOverOld()
  if (await storageService.isEmpty())
    await Promise.all(keysInVaults.map((key) => storageService.removeItem(key)))
}
