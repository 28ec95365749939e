import { onBackground } from '#/device/lifecycle'
import {
  currentPosition,
  locationPermission,
  watchPosition,
  type Coordinates,
  type Position,
  type PositionOptions,
} from '#/device/location'

interface Watch {
  latest?: Position
  stop?: () => void
}

let watch: Watch | undefined

/** Follows the position while work time is tracked; never asks for leave, and a watch that runs goes on. */
export async function startPositionWatch(options: PositionOptions = {}): Promise<void> {
  if (watch) return
  const started: Watch = {}
  watch = started
  const isAllowed = (await locationPermission()) === 'granted'
  // Stopped while the phone was asked.
  if (watch !== started) return
  if (!isAllowed) {
    watch = undefined
    return
  }
  const stops = [
    watchPosition(options, (position) => {
      started.latest = position
    }),
    onBackground(stopPositionWatch),
  ]
  started.stop = () => stops.forEach((stop) => stop())
}

export function stopPositionWatch(): void {
  watch?.stop?.()
  watch = undefined
}

/** Where the device is: the latest reading of the watch, which ends here, or a fresh one. */
export async function getWatchedPosition(options: PositionOptions = {}): Promise<Coordinates | null> {
  try {
    if ((await locationPermission()) !== 'granted') return null
    return (watch?.latest ?? (await currentPosition(options))).coords
  } catch (error) {
    console.error('[gt]: Unable to read the position:', error)
    return null
  } finally {
    stopPositionWatch()
  }
}
