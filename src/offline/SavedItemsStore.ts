import { makeAutoObservable, observableShallow, runInAction } from 'mobx'
import { makeFormattedDate } from '#/util/formattedDate'
import { nextMillisId } from '#/util/ids'
import { askAtNextChance } from './nextChance'
import { NoAnswer } from './queue/outcome'
import type { DraftTable, SqliteDatabase } from './SqliteDatabase'
import { storageService } from './storageService'

/** One draft on the device. */
export interface SavedItem<Item extends object = object> {
  /** The form, docket template or project that the draft belongs to. */
  id: number
  title: string
  /** The draft itself; its own `id` is the saved id. */
  item: Item & { id?: string | number }
  createdTime: string
  updatedTime: string
  orderId?: number | null
  allocationId?: number | null
  savedId: string
  parentId?: number | null
}

export type SavedItemEntry<Item extends object> = Pick<
  SavedItem<Item>,
  'id' | 'title' | 'item' | 'orderId' | 'allocationId'
>

/** A draft was removed; `new` is the id that took its place, absent when it is gone for good. */
export interface SavedItemRemoval {
  old: string
  new?: string
}

export interface SavedItemListener {
  event: 'remove'
  callback: (removal: SavedItemRemoval) => void
}

export interface RegisteredListener extends SavedItemListener {
  id: string
  remove: () => void
}

const tables = {
  forms: 'form_result',
  dockets: 'digital_docket',
  crew_timesheets: 'site_diary',
} as const satisfies Record<string, DraftTable>

export type SavedItemKind = keyof typeof tables

/** The id of a new draft, which names it before it is first saved. */
export const createSavedId = (): string => String(nextMillisId())

const now = () => makeFormattedDate().as('apiPost')

/** Drafts of one kind: in memory for the screens, written through to the device on every change. */
export class SavedItemsStore<Item extends object = object> {
  savedItems = new Map<string, SavedItem<Item>>()
  isStoreReady = false
  listeners: RegisteredListener[] = []
  readonly sqlTable: DraftTable
  sqlDB: SqliteDatabase | undefined = undefined
  /** Changes so far, and the newest of their writes: a load must not bring back an older state. */
  private changes = 0
  private owner: string | undefined = undefined
  private lastWrite: Promise<unknown> = Promise.resolve()

  constructor(readonly indexedDBTable: SavedItemKind) {
    this.sqlTable = tables[indexedDBTable]
    makeAutoObservable<this, 'changes' | 'owner' | 'lastWrite'>(
      this,
      {
        savedItems: observableShallow,
        listeners: false,
        sqlDB: false,
        changes: false,
        owner: false,
        lastWrite: false,
        get: false,
        findAll: false,
        getAll: false,
        nextId: false,
      },
      { autoBind: true },
    )
  }

  get isReady(): boolean {
    return this.isStoreReady
  }

  get size(): number {
    return this.savedItems.size
  }

  get nextId(): string {
    return createSavedId()
  }

  get indexedDBKey() {
    return `${this.indexedDBTable}_multisave` as const
  }

  /**
   * Loads the drafts; without a database, from the key-value store, which a change of the user empties. A phone's
   * database keeps everyone's: `owner` names whose are wanted.
   */
  async initialise(database?: SqliteDatabase, owner?: string): Promise<void> {
    this.sqlDB = database
    this.owner = owner
    for (;;) {
      await this.lastWrite.catch(() => undefined)
      const { changes } = this
      const loaded = await this.getAll()
      if (changes !== this.changes) continue
      runInAction(() => {
        this.savedItems = new Map(loaded)
        this.isStoreReady = true
      })
      return
    }
  }

  async getAll(): Promise<[string, SavedItem<Item>][]> {
    if (!this.sqlDB) {
      const stored = await storageService.getItem(this.indexedDBKey, {})
      return Object.entries(stored).map(([savedId, draft]) => [
        savedId,
        { ...(draft as SavedItem<Item>), savedId },
      ])
    }
    if (this.owner) await this.sqlDB.claim(this.sqlTable, this.owner)
    const rows = await this.sqlDB.findAll(this.sqlTable)
    const own = rows.filter(({ ownedBy }) => !ownedBy || ownedBy === this.owner)
    return own.map((row) => [row.id, { ...row, savedId: row.id, id: row.parentId } as SavedItem<Item>])
  }

  async add(entry: SavedItemEntry<Item>): Promise<string> {
    let savedId = this.nextId
    while (this.savedItems.has(savedId)) savedId = this.nextId
    const time = now()
    await this.put({
      ...entry,
      item: { ...entry.item, id: savedId },
      createdTime: time,
      updatedTime: time,
      savedId,
    })
    return savedId
  }

  /** Lays the changes over the draft; one that is not there is made under that id. */
  update(savedId: string, changes: Partial<SavedItem<Item>> & { id: number }): Promise<unknown> {
    const time = now()
    return this.put({
      ...this.savedItems.get(savedId),
      ...changes,
      createdTime: changes.createdTime ?? time,
      updatedTime: time,
      savedId,
    } as SavedItem<Item>)
  }

  async remove(savedId: string, newId?: string): Promise<void> {
    this.savedItems.delete(savedId)
    for (const listener of this.listeners) {
      try {
        listener.callback({ old: savedId, new: newId })
      } catch (error) {
        console.error('[gt]: A listener of removed drafts failed:', error)
      }
    }
    const take = () =>
      this.write(
        (database) => database.remove(this.sqlTable, savedId),
        ({ [savedId]: _removed, ...others }) => others,
      )
    try {
      await take()
    } catch (error) {
      // A full device gives it back at the next start, though it may have been sent: it goes as soon as there is room.
      const takeLater = () =>
        take().catch((cause: unknown) => {
          throw new NoAnswer('The device is still full', { cause })
        })
      askAtNextChance(async () => this.savedItems.has(savedId) || takeLater())
      throw error
    }
  }

  clear(): Promise<unknown> {
    this.savedItems.clear()
    return this.write(
      (database) => database.clear(this.sqlTable),
      () => ({}),
    )
  }

  /** The session is over: in memory only, the next one loads what is on the device for it. */
  forget(): void {
    this.changes++
    this.savedItems.clear()
    this.isStoreReady = false
  }

  get(savedId: string): SavedItem<Item> | null {
    return this.savedItems.get(savedId) ?? null
  }

  /** Newest change first. */
  findAll(): SavedItem<Item>[] {
    return [...this.savedItems.values()].sort((one, other) =>
      one.updatedTime < other.updatedTime ? 1 : one.updatedTime > other.updatedTime ? -1 : 0,
    )
  }

  listen(listener: SavedItemListener): RegisteredListener {
    const id = createSavedId()
    const registered = {
      ...listener,
      id,
      remove: () => {
        this.listeners = this.listeners.filter((one) => one.id !== id)
      },
    }
    this.listeners = [...this.listeners, registered]
    return registered
  }

  /** Another tab may have changed them. */
  async reload(): Promise<void> {
    if (!this.sqlDB) await this.initialise(undefined, this.owner)
  }

  private put(record: SavedItem<Item>): Promise<unknown> {
    this.savedItems.set(record.savedId, record)
    return this.write(
      (database) =>
        database.insert(this.sqlTable, {
          ...record,
          id: record.savedId,
          parentId: record.id,
          ownedBy: this.owner,
        }),
      (stored) => ({ ...stored, [record.savedId]: record }),
    )
  }

  /** In a browser all drafts lie under one key, also those of other tabs: only the one that is meant changes. */
  private write(
    toDatabase: (database: SqliteDatabase) => Promise<unknown>,
    change: (stored: Record<string, unknown>) => object,
  ): Promise<unknown> {
    this.changes++
    this.lastWrite = this.sqlDB
      ? toDatabase(this.sqlDB)
      : storageService.changeItem(this.indexedDBKey, (stored) => change(Object(stored)))
    return this.lastWrite
  }
}
