import { makeAutoObservable, observableShallow } from 'mobx'
import { cacheFreshness, type Entity, type EntityId } from './entityTypes'

export interface FillOptions {
  /** The query asked for less than a whole record. */
  isPartial?: boolean
}

/** The records of one type by id. Screens that read them follow their changes. */
export class EntityCollection<Row extends Entity> {
  /** A changed record takes the place of the old one, which stays as it was. */
  items = new Map<string, Row>()
  fetchedAt = 0
  private fetching = false
  /** Records of which only a part is known: good for a list, but not for a screen of their own. */
  private readonly partial = new Set<string>()

  constructor(readonly type: string) {
    makeAutoObservable<this, 'partial'>(
      this,
      {
        items: observableShallow,
        type: false,
        fetchedAt: false,
        partial: false,
        get: false,
        hasCurrentData: false,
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

  get getType(): string {
    return this.type
  }

  get size(): number {
    return this.items.size
  }

  /** The record that was stored first. */
  get first(): Row | undefined {
    for (const [id, record] of this.items) if (!this.partial.has(id)) return record
    return undefined
  }

  get(id: EntityId): Row | undefined {
    return this.items.get(String(id))
  }

  /** Fields that a new record lacks keep their values. One fill makes every record of the type current. */
  setData(records: readonly Row[], { isPartial = false }: FillOptions = {}): void {
    for (const record of records) {
      const id = String(record.id)
      if (!isPartial) this.partial.delete(id)
      else if (!this.items.has(id)) this.partial.add(id)
      this.items.set(id, { ...this.items.get(id), ...record })
    }
    if (!isPartial) this.fetchedAt = Date.now()
  }

  /** Changes a record that is held; others are left for the server to tell. */
  updateItem(id: EntityId, changes: Partial<Row>): void {
    const record = this.get(id)
    if (record) this.items.set(String(id), { ...record, ...changes })
  }

  /** What stays the same record is left alone. */
  changeEach(change: (record: Row) => Row): void {
    this.items.forEach((record, id) => this.items.set(id, change(record)))
  }

  hasCurrentData(id: EntityId): boolean {
    const key = String(id)
    const isWhole = this.items.has(key) && !this.partial.has(key)
    return isWhole && Date.now() - this.fetchedAt <= cacheFreshness[this.type]!
  }

  delete(id: EntityId): void {
    this.items.delete(String(id))
    this.partial.delete(String(id))
  }

  flushCache(): void {
    this.items.clear()
    this.partial.clear()
  }
}
