/*
 * Reads QR codes from the camera and follows them, or tells why there is no picture. The effect
 * starts the reader on the video element and hands each text to the follow function, which drops
 * repeats, stops once the route has changed and opens a dialog for a code it can't follow. A
 * camera failure sets the problem, which puts a notice and a back button in place of the video.
 */
import { useEffect, useRef, useState } from 'react'
import { EmptyStateNotice } from '#/components/classic/EmptyStateNotice'
import { GlobalButton } from '#/components/classic/GlobalButton'
import { Screen } from '#/components/classic/Screen'
import { readQrCodes } from '#/device/qrReader'
import { t } from '#/foundation/texts/translator'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { RouteStore } from '#/state/navigation/RouteStore'
import { DialogStore } from '#/state/stores/DialogStore'
import { followScannedCode } from './scannedCode'
import './QrScannerScreen.css'

/** A code that was refused is refused again only after the camera has looked away from it for so long. */
const lookAway = 2000

export function QrScannerScreen({ location, match }: RouteProps<'/scanner'>) {
  const video = useRef<HTMLVideoElement>(null)
  const [problem, setProblem] = useState<string>()

  useEffect(() => {
    // Kept in the effect and not in state, since no render depends on it. With seenAt at 0 no code
    // counts as still there before the first refusal.
    const refused = { text: '', seenAt: 0 }
    const follow = (text: string) => {
      const isStillThere = text === refused.text && Date.now() - refused.seenAt < lookAway
      // Each sighting restarts the wait: refused at 0 ms and seen at 1500, a code is still ignored
      // at 3000, but is tried again at 5500.
      if (isStillThere) refused.seenAt = Date.now()
      const isLeaving = RouteStore.getCurrentPath() !== match.url
      // The order matters: followScannedCode acts on the text, so it comes last and runs only if
      // nothing before it has ended the read.
      if (isStillThere || isLeaving || DialogStore.shown || followScannedCode(text)) return
      Object.assign(refused, { text, seenAt: Date.now() })
      void DialogStore.open({ title: 'scanner.error.title', body: 'scanner.error.body' })
    }
    const fail = (error: unknown) => {
      console.warn('[gt]: No codes can be read:', error)
      // Browsers give this name to the error when camera use is denied; other failures are shown
      // as having no camera.
      const isBlocked = (error as Error | null)?.name === 'NotAllowedError'
      setProblem(isBlocked ? t('image.upload.permission', 'camera') : t('scanner.noCamera'))
    }
    // The video is there on the first run because problem starts out undefined. What readQrCodes
    // returns becomes the effect's cleanup.
    return readQrCodes(video.current!, { onRead: follow, onError: fail })
  }, [match.url])

  return (
    <Screen title="scanner.title" location={location.pathname} rememberScroll>
      <Screen.Content>
        {problem ? (
          <EmptyStateNotice icon="camera" primaryText={problem} />
        ) : (
          <video ref={video} className="qr-scanner" muted />
        )}
      </Screen.Content>
      {problem && (
        <Screen.ToolbarButtons grow>
          <GlobalButton buttonText={t('error.goBack')} fullWidth onClick={() => RouteStore.back()} />
        </Screen.ToolbarButtons>
      )}
    </Screen>
  )
}
