import { makeAutoObservable, observableRef, when } from 'mobx'
import { currentPosition, locationPermission, PositionError, type Coordinates } from '#/device/location'
import { getDevicePlatform } from '#/device/platform'
import type { AppStoreClass } from './AppStore'

const cycleTime = 60_000
const timeout = 10_000
const attempts = 3

/** Keeps a recent position at hand, so that nobody waits for the positioning hardware. */
export class LocationService {
  /** False once the user is known to have denied it. */
  hasLocationPermission = true
  private hasSettled = false
  private cachedLocation: Coordinates | undefined = undefined
  private lastRequest: Promise<Coordinates | undefined> | undefined = undefined

  constructor(appStore: AppStoreClass) {
    makeAutoObservable<this, 'cachedLocation' | 'lastRequest'>(
      this,
      { cachedLocation: observableRef, lastRequest: false, getGeolocation: false },
      { autoBind: true },
    )
    when(
      () => !!appStore.token,
      () => void appStore.device.ready.then(this.start),
    )
  }

  private start(): void {
    void this.refreshGeolocation()
    setInterval(this.refreshGeolocation, cycleTime)
  }

  get isLoading(): boolean {
    return !this.hasSettled
  }

  /** The last request's position, waiting for it while it runs. */
  async getGeolocation(): Promise<Coordinates | undefined> {
    return this.lastRequest
  }

  getCachedLocation(): Coordinates | undefined {
    return this.cachedLocation
  }

  /** Asks for the position now; completes when it is there or won't come. */
  async refreshGeolocation(): Promise<void> {
    // Only iOS tells when the user grants it later in the system's settings.
    if (getDevicePlatform() === 'iOS') this.notePermission((await locationPermission()) !== 'denied')
    if (!this.hasLocationPermission) return
    await this.request()
  }

  private request(): Promise<unknown> {
    this.hasSettled = false
    const request = this.findPosition()
    this.lastRequest = request
    return request.finally(this.settle)
  }

  private async findPosition(): Promise<Coordinates | undefined> {
    for (let attempt = 0; attempt < attempts; attempt++) {
      try {
        const maximumAge = attempt === 0 ? timeout : 0
        const { coords } = await currentPosition({ enableHighAccuracy: true, timeout, maximumAge })
        this.keep(coords)
        return coords
      } catch (error) {
        const reason = error instanceof PositionError ? error.reason : 'unavailable'
        if (reason === 'denied') this.notePermission(false)
        if (reason !== 'timeout') return undefined
      }
    }
    return undefined
  }

  private keep(coordinates: Coordinates): void {
    this.cachedLocation = coordinates
  }

  private settle(): void {
    this.hasSettled = true
  }

  private notePermission(isGranted: boolean): void {
    this.hasLocationPermission = isGranted
  }
}
