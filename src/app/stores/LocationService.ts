import { makeAutoObservable, when } from 'mobx'
import type { AppStoreClass } from './AppStore'

export interface GeoPoint {
  latitude: number
  longitude: number
}

/** Keeps a recent position at hand, so that nobody waits for the positioning hardware. */
export class LocationService {
  hasLocationPermission = true
  isLoading = true
  private cached: GeoPoint | undefined = undefined
  private request: Promise<GeoPoint | undefined> | undefined = undefined

  constructor(appStore: AppStoreClass) {
    makeAutoObservable(this, {}, { autoBind: true })
    when(
      () => !!appStore.token,
      () => void appStore.device.ready.then(() => this.refreshGeolocation()),
    )
  }

  /** The last request's position, waiting for it when it still runs. */
  async getGeolocation(): Promise<GeoPoint | undefined> {
    return this.request
  }

  getCachedLocation(): GeoPoint | undefined {
    return this.cached
  }

  async refreshGeolocation(): Promise<void> {}
}
