import { whileSessionLasts } from '#/state/session'
import { AppStore } from '#/state/stores/AppStore'
import { onForeground } from '#/device/lifecycle'
import { getNetworkStatus } from '#/offline/OfflineStore'
import { validateJwt } from '../serviceToken'
import { refreshSettingsBundle } from '../settingsBundle'

let stop: (() => void) | undefined

/** For as long as a session lasts: back in the foreground, its token, settings and position are checked. */
export function watchForeground(): void {
  stopWatchingForeground()
  stop = onForeground(() =>
    whileSessionLasts(async (here) => {
      if ((await here(getNetworkStatus())) === 'offline') return
      void AppStore.getLocationService().refreshGeolocation()
      if (await here(validateJwt())) await here(refreshSettingsBundle())
    }),
  )
}

export function stopWatchingForeground(): void {
  stop?.()
  stop = undefined
}
