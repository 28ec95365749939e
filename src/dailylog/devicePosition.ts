import { getWatchedPosition } from '#/state/media'
import type { CoordinatesInput } from '#/data/dashboard/documents'
import { onBackground } from '#/device/lifecycle'
import { inTime } from '#/util/wait'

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
  const position = await inTime(Promise.race([getWatchedPosition(), putAway]), PATIENCE_MS)
  stopListening()
  return position ? { latitude: position.latitude, longitude: position.longitude } : null
}
