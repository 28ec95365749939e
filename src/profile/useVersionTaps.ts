import { useRef } from 'react'
import { AppStore } from '#/state/stores/AppStore'
import { DialogStore } from '#/state/stores/DialogStore'
import { MessageService } from '#/util/MessageService'
import { refreshToken } from '#/auth/serviceToken'

const TAPS_FOR_TOKEN = 3

/** Shows what runs here; every third tap renews the service token, for whoever helps the user on the phone. */
export function useVersionTaps(): () => Promise<void> {
  const taps = useRef(0)
  return async () => {
    await AppStore.device.ready
    const { gt1Version, deviceOS, browserVersion } = AppStore.device
    const rawBody = [gt1Version, deviceOS?.platform ?? 'web', deviceOS?.version ?? browserVersion].join(' - ')
    void DialogStore.open({ title: 'myprofiles.menu.version', rawBody, OKButton: 'Ok' })
    taps.current += 1
    if (taps.current % TAPS_FOR_TOKEN) return
    const banner = MessageService.addMessage({ variant: 'action', text: 'Refreshing token' })
    try {
      await refreshToken(AppStore.rawToken)
    } finally {
      banner?.dispose()
    }
  }
}
