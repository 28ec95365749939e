import { toPermission, type Permission } from './permission'
import { isNative } from './platform'
import type { Unsubscribe } from './subscription'

export interface Coordinates {
  latitude: number
  longitude: number
  accuracy: number
  altitude: number | null
  altitudeAccuracy: number | null
  heading: number | null
  speed: number | null
}

export interface Position {
  coords: Coordinates
  /** Epoch milliseconds. */
  timestamp: number
}

export interface PositionOptions {
  enableHighAccuracy?: boolean
  /** Milliseconds. */
  timeout?: number
  /** How old a remembered position may be, in milliseconds. */
  maximumAge?: number
}

export class PositionError extends Error {
  constructor(
    readonly reason: 'denied' | 'timeout' | 'unavailable',
    message: string,
  ) {
    super(message)
    this.name = 'PositionError'
  }
}

/** What the user has answered since the page began: Safari goes on to say "prompt" after they have. */
let answered: Permission = 'prompt'

export async function locationPermission(): Promise<Permission> {
  if (isNative()) {
    const { Geolocation } = await import('@capacitor/geolocation')
    // Rejects while the phone's location services are off.
    const state = await Geolocation.checkPermissions().catch(() => null)
    return state ? toPermission(state.location) : 'denied'
  }
  const state = await navigator.permissions?.query({ name: 'geolocation' }).catch(() => null)
  const permission = toPermission(state?.state)
  return permission === 'prompt' ? answered : permission
}

/** The position now; asks the user for leave when that is still open. Fails with a `PositionError`. */
export async function currentPosition(options: PositionOptions = {}): Promise<Position> {
  if (isNative()) {
    const { Geolocation } = await import('@capacitor/geolocation')
    try {
      return toPosition(await Geolocation.getCurrentPosition(options))
    } catch (error) {
      throw toPositionError(error)
    }
  }
  return new Promise((resolve, reject) => {
    if (!navigator.geolocation) return reject(new PositionError('unavailable', 'No geolocation'))
    navigator.geolocation.getCurrentPosition(
      (position) => {
        answered = 'granted'
        resolve(toPosition(position))
      },
      (cause) => {
        const error = toPositionError(cause)
        if (error.reason === 'denied') answered = 'denied'
        reject(error)
      },
      options,
    )
  })
}

/** Follows the position until stopped; readings that fail are left out. */
export function watchPosition(options: PositionOptions, listener: (position: Position) => void): Unsubscribe {
  if (!isNative()) {
    const id = navigator.geolocation?.watchPosition(
      (position) => listener(toPosition(position)),
      () => undefined,
      options,
    )
    return () => navigator.geolocation?.clearWatch(id)
  }
  let watching = true
  const loaded = import('@capacitor/geolocation')
  const started = loaded.then(({ Geolocation }) =>
    Geolocation.watchPosition(options, (position) => {
      if (watching && position) listener(toPosition(position))
    }),
  )
  started.catch((error: unknown) => console.error('[gt]: Unable to watch the position:', error))
  return () => {
    watching = false
    Promise.all([loaded, started])
      .then(([{ Geolocation }, id]) => Geolocation.clearWatch({ id }))
      .catch(() => undefined)
  }
}

type AnyPosition = {
  timestamp: number
  coords: { [Name in keyof Coordinates]: Coordinates[Name] | undefined }
}

/** A plain copy: a browser's own position object loses its fields when it is stored. */
function toPosition({ timestamp, coords }: AnyPosition): Position {
  return {
    timestamp,
    coords: {
      latitude: coords.latitude as number,
      longitude: coords.longitude as number,
      accuracy: coords.accuracy as number,
      altitude: coords.altitude ?? null,
      altitudeAccuracy: coords.altitudeAccuracy ?? null,
      heading: coords.heading ?? null,
      speed: coords.speed ?? null,
    },
  }
}

/** Browsers number the reasons; the plug-in has codes of its own, which it documents. */
const reasons = new Map<unknown, PositionError['reason']>([
  [1, 'denied'],
  [3, 'timeout'],
  ['OS-PLUG-GLOC-0003', 'denied'],
  ['OS-PLUG-GLOC-0008', 'denied'],
  ['OS-PLUG-GLOC-0010', 'timeout'],
])

function toPositionError(error: unknown): PositionError {
  const { code, message } = (error ?? {}) as { code?: unknown; message?: string }
  return new PositionError(reasons.get(code) ?? 'unavailable', message ?? String(error))
}
