import { getWatchedPosition } from '#/state/media'
import type { CoordinatesInput } from '#/data/dashboard/documents'
import { onBackground } from '#/device/lifecycle'

/** Nobody stands at the gate longer than this for the sake of a position. */
const PATIENCE_MS = 5000

/**
 * Where the worker is, or null when the phone doesn't say so soon. Many tap and put the phone away: then there is no
 * waiting either, since what isn't queued by now may be lost.
 */
export async function getDevicePosition(): Promise<CoordinatesInput | null> {
  let stopListening = () => {}
  const putAway = new Promise<null>((resolve) => {
    stopListening = onBackground(() => resolve(null))
  })
  const tooLate = new Promise<null>((resolve) => setTimeout(resolve, PATIENCE_MS, null))
  const position = await Promise.race([getWatchedPosition(), putAway, tooLate])
  stopListening()
  return position && { latitude: position.latitude, longitude: position.longitude }
}
