import { makeAutoObservable, observableShallow } from 'mobx'
import { OfflineStore } from '#/offline/OfflineStore'
import type { EntityCollection, FillOptions } from './EntityCollection'
import { cacheFreshness, type Entity, type EntityId } from './entityTypes'

/** Which records each list query gave, by the query's parameters; the records themselves lie in `flatStore`. */
export class PagedCollection<Row extends Entity> {
  data = new Map<string, readonly string[]>()
  fetchedAt = 0
  private fetching = false
  /** Lists that only the device was asked for. */
  private readonly fromDevice = new Set<string>()

  constructor(
    readonly flatStore: EntityCollection<Row>,
    readonly limit: number,
  ) {
    makeAutoObservable<this, 'fromDevice'>(
      this,
      {
        data: observableShallow,
        fromDevice: false,
        flatStore: false,
        limit: false,
        fetchedAt: false,
        createKey: false,
        getData: false,
      },
      { autoBind: true },
    )
  }

  get isFetching(): boolean {
    return this.fetching
  }

  set isFetching(isFetching: boolean) {
    this.fetching = isFetching
  }

  /** The same parameters in another order are another key: build them in one place. */
  createKey(parameters: object = {}): string {
    return JSON.stringify(parameters)
  }

  /** Forgets a list that has grown old, or was the device's own while nobody else could be asked. */
  hasData(parameters?: object): boolean {
    const key = this.createKey(parameters)
    const isOld = Date.now() - this.fetchedAt >= cacheFreshness[this.flatStore.type]!
    const isStandIn = this.fromDevice.has(key) && !OfflineStore.isOffline
    if (isOld || isStandIn) this.data.delete(key)
    return this.data.has(key)
  }

  /** In the server's order; a record that was deleted since leaves its place empty. */
  getData(parameters?: object): (Row | undefined)[] {
    const ids = this.data.get(this.createKey(parameters)) ?? []
    return ids.map((id) => this.flatStore.get(id))
  }

  setData(
    records: readonly Row[],
    parameters?: object,
    { isFromDevice, ...options }: FillOptions & { isFromDevice?: boolean } = {},
  ): void {
    const key = this.createKey(parameters)
    this.fetchedAt = Date.now()
    this.flatStore.setData(records, options)
    this.data.set(
      key,
      records.map(({ id }) => String(id)),
    )
    if (isFromDevice) this.fromDevice.add(key)
    else this.fromDevice.delete(key)
  }

  /** A record made on the device has received its id from the server. */
  replaceItem(oldId: EntityId, record: Row): void {
    this.flatStore.setData([record])
    if (String(oldId) === String(record.id)) return
    this.flatStore.delete(oldId)
    for (const [key, ids] of this.data) {
      const place = ids.indexOf(String(oldId))
      if (place >= 0) this.data.set(key, ids.with(place, String(record.id)))
    }
  }

  remove(id: EntityId): void {
    for (const [key, ids] of this.data)
      if (ids.includes(String(id)))
        this.data.set(
          key,
          ids.filter((other) => other !== String(id)),
        )
    this.flatStore.delete(id)
  }

  /** Lists are asked for anew; the records stay. */
  clearPagedKeys(): void {
    this.data.clear()
  }

  /** Whoever asks next asks the server; until its answer has come, all stays on screen. */
  expire(): void {
    this.fetchedAt = 0
    this.flatStore.fetchedAt = 0
  }

  /** After a write: everything is read again. Without a connection there is nothing else to show, so it stays. */
  flushCache(): void {
    if (!OfflineStore.isOffline) this.forget()
  }

  /** At the session's end, with or without a connection. */
  forget(): void {
    this.data.clear()
    this.flatStore.flushCache()
  }
}
