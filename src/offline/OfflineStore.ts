import { DateTime } from 'luxon'
import { makeAutoObservable, runInAction } from 'mobx'
import { connectionType } from '#/device/network'
import { isNative } from '#/device/platform'
import type { QueuedGraphOperation, QueuedOperation } from './queue/queuedChange'
import { type ChangeRef, contextOf, type OfflineService } from './queue/running'
import { storageService } from './storageService'
import { wait } from '#/util/wait'

export type { OfflineService }
export type ConnectionState = 'online' | 'offline'

/** With the offset: the device may be in another time zone when it is read. */
export const OFFLINE_TIME_FORMAT = "yyyy-MM-dd'T'HH:mm:ssZZ"

/** A native connection type outside these is asked a second time, after the phone has settled. */
const settledTypes = ['wifi', '3g', '4g']
const SETTLING_MS = 3000

export async function getNetworkStatus(): Promise<ConnectionState> {
  try {
    if (isNative() && !settledTypes.includes(await connectionType())) await wait(SETTLING_MS)
    return (await connectionType()) === 'none' ? 'offline' : 'online'
  } catch (error) {
    console.error('[gt]: Unable to read the network status:', error)
    return navigator.onLine ? 'online' : 'offline'
  }
}

function toTime(stored: unknown): DateTime | undefined {
  // Earlier versions wrote no offset.
  const time = DateTime.fromISO(String(stored))
  return time.isValid ? time : undefined
}

/** The one record of whether the app has a connection, and whether the user wants it to use it. */
export class OfflineStoreClass {
  connection: ConnectionState | undefined = undefined
  /** When the last complete refresh of the reference lists began. */
  lastOnlineTime: DateTime | undefined = undefined
  isForcedOffline = false
  offlineService: OfflineService | undefined = undefined
  /** The queue is sending what waited for the connection. */
  isSyncing = false
  /** When that began, by `performance.now()`. */
  syncingSince = 0
  /** The queue has waited for a connection, and not yet sent everything since. */
  hasWaited = false

  constructor() {
    makeAutoObservable(this, { offlineService: false }, { autoBind: true })
  }

  get isOffline(): boolean {
    return this.isForcedOffline || this.connection === 'offline'
  }

  /** About the connection alone: while the user works offline on a live connection, `isOffline` is true too. */
  get isOnline(): boolean {
    return this.connection === 'online'
  }

  get isConnectedToInternet(): boolean {
    return this.isOnline || this.isSyncing
  }

  get lastUpdatedTime(): DateTime | undefined {
    return this.lastOnlineTime
  }

  async initialise(): Promise<void> {
    const status = await getNetworkStatus()
    this.setConnection(status)
    const [isForcedOffline, lastOnlineTime, offlineSince] = await Promise.all([
      storageService.getItem('offline.isForcedOffline'),
      storageService.getItem('offline.lastOnlineTime'),
      this.getOfflineSessionStartTime(),
    ])
    runInAction(() => {
      this.isForcedOffline = isForcedOffline === true
      this.lastOnlineTime = toTime(lastOnlineTime)
    })
    if (status === 'offline' && !offlineSince) this.setOfflineStartTime(DateTime.now())
  }

  async setIsForcedOffline(isForced: boolean): Promise<void> {
    this.isForcedOffline = isForced
    await storageService.setItem('offline.isForcedOffline', isForced)
    if (isForced) this.setOfflineStartTime(DateTime.now())
    this.tellService(this.isOffline ? 'OFFLINE' : 'ONLINE')
  }

  /** The worker may have gone offline, or come back, in another tab. */
  async followOtherTab(): Promise<void> {
    const isForced = (await storageService.getItem('offline.isForcedOffline')) === true
    if (isForced === this.isForcedOffline) return
    runInAction(() => (this.isForcedOffline = isForced))
    this.tellService(this.isOffline ? 'OFFLINE' : 'ONLINE')
  }

  setConnection(connection: ConnectionState): void {
    if (this.connection === 'online' && connection === 'offline') this.setOfflineStartTime(DateTime.now())
    this.connection = connection
    // Forced offline, the queue goes on taking changes until the user comes back.
    if (connection === 'offline') this.tellService('OFFLINE')
    else if (!this.isForcedOffline) this.tellService('ONLINE')
  }

  setLastOnlineTime(time: DateTime | undefined): void {
    this.lastOnlineTime = time
  }

  setOfflineStartTime(time: DateTime): void {
    storageService
      .setItem('offline.offlineStartTime', time.toFormat(OFFLINE_TIME_FORMAT))
      .catch((error: unknown) => console.error('[gt]: Unable to store the offline time:', error))
  }

  async getOfflineSessionStartTime(): Promise<DateTime | undefined> {
    return toTime(await storageService.getItem('offline.offlineStartTime'))
  }

  async clearOfflineSessionStartTime(): Promise<void> {
    await storageService.removeItem('offline.offlineStartTime')
  }

  setOfflineService(service: OfflineService): void {
    this.offlineService = service
    const note = () =>
      runInAction(() => {
        const { isSyncing } = this
        const snapshot = service.getSnapshot()
        this.isSyncing = snapshot.matches('syncing')
        if (this.isSyncing && !isSyncing) this.syncingSince = performance.now()
        if (snapshot.matches('offline')) this.hasWaited = true
        else if (isSyncing && !this.isSyncing) this.hasWaited = false
      })
    note()
    service.subscribe(note)
  }

  findOfflineOperation(queueId: string): ChangeRef<QueuedOperation> | undefined {
    return find(this.offlineService?.getSnapshot().context.operationServices, queueId)
  }

  findOfflineGraphOperation(queueId: string): ChangeRef<QueuedGraphOperation> | undefined {
    return find(this.offlineService?.getSnapshot().context.graphOperationServices, queueId)
  }

  private tellService(type: 'ONLINE' | 'OFFLINE'): void {
    this.offlineService?.send({ type })
  }
}

const find = <Change extends ChangeRef>(changes: readonly Change[] | undefined, queueId: string) =>
  changes?.find((change) => contextOf(change).queueId === queueId)

export const OfflineStore = new OfflineStoreClass()
